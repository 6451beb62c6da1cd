using Pavuro.Client.TouchControls;
using Pavuro.Client;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Cubes;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>
/// The scenes of the game itself: the start, the base with the game controller, and the screens of each mode, which are added to the base.
/// </summary>
public static class GameScenes
{
    static Texture Cubes => Assets.Texture("atlas/materials-64");

    /// <param name="touch">For players with a touch screen, or with the mouse as a finger.</param>
    public static void Register(bool touch = false) => Register(ModuleContents.Create, touch);

    /// <param name="modules">Called whenever a scene is loaded, because the code may have changed meanwhile.</param>
    internal static void Register(Func<ModuleContent[]> modules, bool touch = false)
    {
        LocalizedText.TranslateTemplates();
        Scenes.Register(GameLoader.StartScene, Start);
        Scenes.Register(GameLoader.GameBaseScene, () => Base(modules(), touch));
        Scenes.Register(DisconnectScreen.Scene, Parting);
        Scenes.Register(GUILoginHandler.Scene, LoginScreens.Login);
        Scenes.Register(KioskLogin.Scene, LoginScreens.Exhibit);
        Scenes.Register("DesktopPlayModeGUI", () => [new PlayModeScreens().Fill(modules())]);
        Scenes.Register("DesktopEditModeGUI", () => [new EditModeScreens().Fill(modules())]);
        Scenes.Register("DesktopAvatarEditModeGUI", () => [new AvatarEditorScreens().Fill(modules())]);
        Scenes.Register("AndroidPlayModeGUI", () => [new PlayModeScreens(touch: true).Fill(modules())]);
    }

    /// <summary>Declares the scene that every session starts with ahead of time, and reads the texture of all cubes.</summary>
    public static void Prepare()
    {
        var cubes = Cubes;
        var reading = Task.Run(() => cubes.Width);
        Scenes.Declare(GameLoader.GameBaseScene);
        reading.Wait();
    }

    static IEnumerable<SceneObject> Start()
    {
        yield return new SceneObject("GameLoader") { Components = { new GameLoader() } };
    }

    static IEnumerable<SceneObject> Base(ModuleContent[] modules, bool touch)
    {
        QBGameControllerBase controller = touch ? new QBGameControllerTouch() : new QBGameControllerDesktop();
        var log = new DebugLogHandler();
        controller.Modules = GameModules.Create();
        controller.DebugLog = log;
        var root = new SceneObject("GameController")
        {
            Components =
            {
                log, new LevelLoader { ScenesForModeMap = touch ? LevelLoader.Touch : LevelLoader.Desktop },
                new MaterialLoader { LowResMaterials = Cubes }, new FpsCounter(),
            },
            Children =
            {
                new SceneObject("BrowserComm") { Components = { new BrowserComm() } },
                new SceneObject("StreamingAssets") { Components = { new StreamingAssetManager() } },
                StyleTables.Create(),
            },
        };
        List<SceneObject> others = [];
        foreach (var module in modules)
            module.FillGame(root, others);
        root.Add(controller);

        yield return new SceneObject("RoutineHost") { Components = { new RoutineHost() } };
        yield return GameTemplates.Pool(modules, touch);
        foreach (var thing in others)
            yield return thing;
        yield return root;
    }

    static IEnumerable<SceneObject> Parting()
    {
        yield return StyleTables.Create();
        yield return JoiningScreens.Parting();
    }
}
