namespace Pavuro.Content;

/// <summary>Scenes that show what the engine does, opened by name: <c>./play scene Light</c>.</summary>
public static class TestScenes
{
    public static void Register()
    {
        Scenes.Register("Light", LightScene.Build);
        Scenes.Register("Cubes", CubesScene.Build);
        Scenes.Register("World", SampleWorldScene.Build);
        Scenes.Register("Effects", EffectsScene.Build);
        Scenes.Register("Crowd", CrowdScene.Build);
        Scenes.Register("Widgets", WidgetScene.Build);
        Scenes.Register("Playground", PlaygroundScene.Build);
        Scenes.Register("Controls", ControlsScene.Build);
        Scenes.Register("Objects", ObjectsScene.Build);
        Scenes.Register("Cameras", CamerasScene.Build);
    }
}
