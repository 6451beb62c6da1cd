using Pavuro.Client;
using Pavuro.Client.Flow;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.UI;
using Pavuro.Cubes;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>The scenes of the game itself: the start, the base with the game controller, and the screens of each mode, which join it.</summary>
public static class GameScenes
{
    /// <param name="touch">For players who steer with their fingers, or with the mouse as a finger.</param>
    public static void Register(bool touch = false)
    {
        LocalizedText.TranslateTemplates();
        Scenes.Register(GameLoader.StartScene, Start);
        Scenes.Register(GameLoader.GameBaseScene, () => Base(touch ? new QBGameControllerTouch() : new QBGameControllerDesktop()));
        Scenes.Register(PartingScreen.Scene, Parting);
        Scenes.Register("DesktopPlayModeGUI", PlayMode);
        Scenes.Register("DesktopEditModeGUI", EditMode);
        Scenes.Register("DesktopAvatarEditModeGUI", AvatarEditMode);
        Scenes.Register("AndroidPlayModeGUI", TouchPlayMode);
    }

    static IEnumerable<SceneObject> Start()
    {
        yield return new SceneObject("GameLoader") { Components = { new GameLoader() } };
    }

    static IEnumerable<SceneObject> Base(QBGameControllerBase controller)
    {
        var log = new DebugLogHandler();
        var levels = new LevelLoader { ScenesForModeMap = controller is QBGameControllerTouch ? LevelLoader.Touch : LevelLoader.Desktop };
        controller.Areas = Areas.Create();
        controller.DebugLog = log;

        yield return new SceneObject("RoutineHost") { Components = { new RoutineHost() } };
        yield return Daylight.Create(haze: 0.002f);
        yield return CameraTemplates.MainCamera(new());
        yield return GameTemplates.Pool(touch: controller is QBGameControllerTouch);
        yield return WaterTemplates.Manager();
        yield return JoiningScreens.Joining();
        yield return new SceneObject("GameController")
        {
            Components = { log, levels, new MaterialLoader { LowResMaterials = Assets.Texture("atlas/materials-64") }, new ThemeRepository(), new FpsCounter(), controller },
            Children =
            {
                new SceneObject("BrowserComm") { Components = { new BrowserComm() } },
                new SceneObject("StreamingAssets") { Components = { new StreamingAssetManager() } },
                new SceneObject("BuildSounds") { Components = { SoundTemplates.Build() } },
                StyleTables.Create(),
            },
        };
    }

    static IEnumerable<SceneObject> Parting()
    {
        yield return StyleTables.Create();
        yield return JoiningScreens.Parting();
    }

    static IEnumerable<SceneObject> PlayMode()
    {
        var (cursor, (display, inGame), lobby, menu) = (new LockCursorManager3DMode(), PlayScreens.Display(), LobbyScreens.Lobby(), LobbyScreens.Menu());
        var main = new Box("Play") { Anchor = Anchor.Fill, Children = { display, RoundScreens.Runs(), DeathScreens.Death(), lobby, menu, RoundScreens.Debriefing() } };
        var controller = new DesktopPlayModeController { LockCursorManager = cursor, PlayModeState = main, InGameController = inGame, LobbyState = lobby, InGameMenu = menu };
        var screens = ModeScreens.Create("PlayMode", controller, [], Windows(), cursor, new ShortcutManager(), new FPSDistributionManager(), new SessionTimeDistributionManager());
        screens.Children.Add(main);
        yield return screens;
    }

    static IEnumerable<SceneObject> EditMode()
    {
        yield return EditScreens.Create();
    }

    static IEnumerable<SceneObject> AvatarEditMode()
    {
        yield return ModeScreens.Create("AvatarEditMode", new DesktopAvatarEditModeController());
    }

    static SharedWindows Windows(bool touch = false)
    {
        const UIPushOption Alone = UIPushOption.HideAll | UIPushOption.InvisibleBlocker;
        return new()
        {
            Windows =
            [
                new(RoundScreens.Teams(), Alone, UIGroupFlags.InventoryUI), new(RoundScreens.Briefing(touch), Alone, UIGroupFlags.InventoryUI), new(RoleScreens.Menu(), Alone, UIGroupFlags.InventoryUI),
                new(LobbyScreens.Help(), UIPushOption.Blocking, UIGroupFlags.Popup),
            ],
        };
    }

    static IEnumerable<SceneObject> TouchPlayMode()
    {
        var (controls, menu, crossHair) = (TouchScreens.Controls(), LobbyScreens.Menu(touch: true), ItemScreens.CrossHair(touch: true));
        var controller = new PlayModeController { PlayModeControls = controls.Get<PlayModeControlsBase>(), InGameMenu = menu, CrossHair = crossHair.Get<CrossHair>() };
        yield return ModeScreens.Create("PlayMode", controller, [crossHair, controls, RoundScreens.Runs(touch: true), DeathScreens.Death(), menu, RoundScreens.Debriefing()], Windows(touch: true), new FPSDistributionManager(), new SessionTimeDistributionManager());
    }
}
