namespace Pavuro.Content;

/// <summary>Scenes for trying things out, of the engine and of the game, opened by name: <c>./play scene Light</c>.</summary>
public static class TestScenes
{
    static readonly Dictionary<string, Func<IEnumerable<SceneObject>>> scenes = new()
    {
        ["Light"] = LightScene.Build,
        ["Cubes"] = CubesScene.Build,
        ["World"] = SampleWorldScene.Build,
        ["Effects"] = EffectsScene.Build,
        ["Crowd"] = CrowdScene.Build,
        ["Widgets"] = WidgetScene.Build,
        ["Screens"] = ScreensScene.Build,
        ["Playground"] = PlaygroundScene.Build,
        ["Controls"] = ControlsScene.Build,
        ["Objects"] = ObjectsScene.Build,
        ["Cameras"] = CamerasScene.Build,
        ["Avatars"] = AvatarsScene.Build,
    };

    public static IEnumerable<string> Names => scenes.Keys;

    public static void Register()
    {
        foreach (var (name, build) in scenes)
            Scenes.Register(name, build);
    }
}
