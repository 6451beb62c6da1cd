namespace Pavuro.Content;

/// <summary>The test scenes, opened by name: <c>./play scene Light</c>. Scenes of the game's modules are declared with these.</summary>
public static class TestScenes
{
    static readonly TestScene[] all =
    [
        new("Light", LightScene.Build), new("Effects", EffectsScene.Build), new("Crowd", CrowdScene.Build),
        new("Widgets", WidgetScene.Build), new("Playground", PlaygroundScene.Build),
        new("Controls", ControlsScene.Build), new("Screens", ScreensScene.Build),
        .. ModuleContents.Create().SelectMany(static area => area.Scenes),
    ];

    public static IEnumerable<string> Names => all.Select(static scene => scene.Name);

    public static void Register()
    {
        foreach (var scene in all)
            Scenes.Register(scene.Name, scene.Build);
    }
}
