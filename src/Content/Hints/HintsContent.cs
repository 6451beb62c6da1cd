using Pavuro.Client.Flow;
using Pavuro.Client.Hints;
using Pavuro.Client.Inventory;
using Pavuro.Client.UI;
using Pavuro.Cubes;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>
/// What newcomers are told, and when. Who is shown something later has a lower priority, so that nothing comes beside what is still to be
/// read.
/// </summary>
sealed class HintsContent : AreaContent
{
    /// <summary>Seconds of building.</summary>
    const float Later = 300;

    internal override void FillPlay(PlayModeScreens screens)
    {
        // Fingers have other controls, each with its picture on it.
        if (screens.IsTouch)
            return;
        var display = screens.Display.Holder;
        display.Components.Add(Play(new KeysHint { Controls = [PavuroControls.MoveForward, PavuroControls.MoveLeft,
            PavuroControls.MoveBackwards, PavuroControls.MoveRight], IsOneEnough = true }, FirstTimeEvent.PM_WelcomeScreen,
            FirstTimeEvent.NoEvent, 80, 1, TM.N_("Welcome: {name}"), TM.N_("{walk} walk, {Jump} jump, mouse: look around")));
        display.Components.Add(Play(new TimedHint { Seconds = 5,
            Targets = [.. screens.GameMeters.Holder.Children.Where(static meter => meter.Name is not ("Level" or "Time"))] },
            FirstTimeEvent.PM_WinningConditions, FirstTimeEvent.PM_WelcomeScreen, 70, 2, TM.N_("Your goal. This decides who wins.")));
        display.Components.Add(Play(new TimedHint { Seconds = 4, Targets = [screens.PlayerMeters.Holder.Find("Coins")!] },
            FirstTimeEvent.PM_GameCoins, FirstTimeEvent.PM_WinningConditions, 60, 2, TM.N_("Coins. Spend them where you see a price.")));
        display.Components.Add(Play(new TimedHint { Seconds = 3, Targets = [display.Find("Use")!] },
            FirstTimeEvent.PlayModeEvent, FirstTimeEvent.PM_WelcomeScreen, 50, 0.3f, TM.N_("{Use} drive, open, buy, switch")));
        display.Components.Add(Play(new TimedHint { Seconds = 4, Targets = [screens.PlayerMeters.Holder.Find("Health")!] },
            FirstTimeEvent.PM_HealthBar, FirstTimeEvent.PlayModeEvent, 40, 30, TM.N_("Your health. Keep an eye on it.")));
        display.Components.Add(Play(new TimedHint { Seconds = 4 },
            FirstTimeEvent.PM_ShowLobbyHotkey, FirstTimeEvent.PM_WelcomeScreen, 30, 60, TM.N_("{Escape} menu and all keys")));
        screens.Menu.Holder.Components.Add(new FirstTimeOpened { FirstTimeEvent = FirstTimeEvent.PM_ShowLobbyHotkey });

        screens.Lobby!.Holder.Components.Add(new ArrivalHint { FirstTimeEvent = FirstTimeEvent.PM_LobbyState, Priority = 90,
            Mode = QBGameMode.Play, OnShowSound = SoundStyle.NoSound });
        var players = screens.Main.Holder.Find("Players")!;
        players.Components.Add(Build(new PlayersHint { Button = players.Get<Button>(), Targets = [players], Mode = QBGameMode.Play },
            FirstTimeEvent.PM_ViewPlayers, FirstTimeEvent.PlayModeEvent, 20, 1,
            HintScreens.Bubble(TM.N_("Who's here? Make friends."), HintScreens.GotIt())));

        var back = display.GetBelow<LeavePlayModeButton>(includeInactive: true)!;
        back.Object.Components.Add(new ButtonHint
        {
            Button = back.Object.Get<Button>(), Targets = [back.Object], FirstTimeEvent = FirstTimeEvent.BM_ExitPlayInEditModeFromPlayMode,
            Priority = 90, DelayBeforeShown = 20, Mode = QBGameMode.Edit, OnShowSound = SoundStyle.NoSound,
            BubbleTemplate = HintScreens.Bubble(TM.N_("{TogglePlayInEditor} back to building, whenever you want to change something")),
        });
    }

    internal override void FillBuilding(EditModeScreens screens)
    {
        TutorialScreens.AddTo(screens);
        var ground = screens.Bottom.Holder;
        ground.Components.Add(Build(new TimedHint { Seconds = 3 }, FirstTimeEvent.BM_WelcomeScreen, FirstTimeEvent.NoEvent, 95, 1,
            HintScreens.Above(TM.N_("You can change everything here."))));
        ground.Components.Add(Build(new KeysHint { Controls = [PavuroControls.PointerSelectAlt], DragDistance = 30 },
            FirstTimeEvent.BM_CubeEditCameraControls, FirstTimeEvent.BM_WelcomeScreen, 90, 0,
            HintScreens.Above(TM.N_("Hold the right mouse button and look around."), HintScreens.Skip())));
        ground.Components.Add(Build(new KeysHint { Controls = [PavuroControls.EditMoveForward, PavuroControls.EditMoveLeft,
            PavuroControls.EditMoveBackwards, PavuroControls.EditMoveRight] },
            FirstTimeEvent.BM_CubeEditMovementControls, FirstTimeEvent.BM_CubeEditCameraControls, 85, 0,
            HintScreens.Above(TM.N_("Now fly: {fly}"), HintScreens.Skip())));
        ground.Components.Add(Build(new KeysHint { Controls = [PavuroControls.EditMoveUp, PavuroControls.EditMoveDown] },
            FirstTimeEvent.BM_CubeEditHeightControls, FirstTimeEvent.BM_CubeEditMovementControls, 80, 0,
            HintScreens.Above(TM.N_("{EditMoveUp} up, {EditMoveDown} down"), HintScreens.Skip())));

        var tutorial = screens.WorldTools.Holder.Find("Learn to shape cubes")!;
        tutorial.Components.Add(Build(new ButtonHint { Button = tutorial.Get<Button>(), Targets = [tutorial] },
            FirstTimeEvent.BM_ClickTutorialCube, FirstTimeEvent.BM_CubeEditHeightControls, 75, 2,
            HintScreens.Bubble(TM.N_("Shape your first cube. Takes two minutes."), TutorialScreens.Known())));
        PointAt(screens.ThingTools.Holder.Find("Place things")!, FirstTimeEvent.BM_TryOpenInventory, FirstTimeEvent.BM_ClickTutorialCube,
            65, 3, TM.N_("{OpenInventory} trees, doors, weapons"));
        var window = screens.Find<PlayerInventoryController>()!.WindowTemplate!.Object;
        window.Components.Add(new WeaponHint { FirstTimeEvent = FirstTimeEvent.BM_PlaceBazooka,
            PrerequisiteEvent = FirstTimeEvent.BM_TryOpenInventory, Priority = 60, OnShowSound = SoundStyle.NoSound });
        window.Components.Add(Build(new TimedHint { Seconds = 4 }, FirstTimeEvent.BM_InventoryIntroduction, FirstTimeEvent.BM_PlaceBazooka,
            55, 0, HintScreens.Bubble(TM.N_("Pick something, then click where it belongs."))));
        ground.Components.Add(Build(new PlacedThingHint(), FirstTimeEvent.BM_ClickSettings, FirstTimeEvent.BM_TryOpenInventory, 50, 0,
            HintScreens.Bubble(TM.N_("Right-click it: what can it do?"), HintScreens.GotIt())));
        var trial = screens.WorldTools.Holder.Find("Try the world out")!;
        trial.Components.Add(Build(new TrialHint { Button = trial.Get<Button>(), Targets = [trial] },
            FirstTimeEvent.BM_EnterPlayInEditMode, FirstTimeEvent.BM_TryOpenInventory, 45, 8,
            HintScreens.Bubble(TM.N_("{TogglePlayInEditor} play in your own world!"), HintScreens.Skip())));
        PointAt(screens.ThingTools.Holder.Find("Begin a new model")!, FirstTimeEvent.BM_AddCubeModel,
            FirstTimeEvent.BM_EnterPlayInEditMode, 40, 15, TM.N_("{CreateNewModel} build something of your own"));

        // Whoever stays gets to know the rest one by one.
        PointAt(screens.ThingTools.Holder.Find("Buy more things")!, FirstTimeEvent.BM_ClickClientShop, FirstTimeEvent.BM_AddCubeModel, 35,
            Later, TM.N_("{OpenShop} there is more in the shop"));
        PointAt(screens.WorldTools.Holder.Find("Take the game's picture")!, FirstTimeEvent.BM_TakeScreenShot,
            FirstTimeEvent.BM_ClickClientShop, 34, Later, TM.N_("Take your game's picture."));
        PointAt(screens.WorldTools.Holder.Find("Publish the game")!, FirstTimeEvent.BM_PublishPlanetInfo,
            FirstTimeEvent.BM_TakeScreenShot, 33, Later, TM.N_("Others can play it from this level on: {level}"));
        PointAt(screens.WorldTools.Holder.Find("Theme options")!, FirstTimeEvent.BM_Themes, FirstTimeEvent.BM_PublishPlanetInfo, 32, Later,
            TM.N_("Another sky? Choose a theme."));
    }

    internal override void FillWardrobe(WardrobeScreens screens)
    {
        TutorialScreens.AddTo(screens);
        var (ground, tools) = (screens.Bottom.Holder, screens.Tools.Object);
        ground.Components.Add(Build(new TimedHint { Seconds = 3 }, FirstTimeEvent.AEM_WelcomeScreen, FirstTimeEvent.NoEvent, 95, 1,
            HintScreens.Above(TM.N_("This is you. Change what you like."))));
        ground.Components.Add(Build(new BubbleHint(), FirstTimeEvent.AEM_ClickBody, FirstTimeEvent.AEM_WelcomeScreen, 90, 0,
            HintScreens.Above(TM.N_("Click a part of your body."), HintScreens.Skip())));
        tools.Components.Add(new FirstTimeOpened { FirstTimeEvent = FirstTimeEvent.AEM_ClickBody });
        PointAt(tools.Find("Give cubes the material")!, FirstTimeEvent.AEM_ChangeToolToPaint, FirstTimeEvent.AEM_ClickBody, 85, 1,
            TM.N_("Take the brush."));
        PointAt(tools.Find("Choose the material")!, FirstTimeEvent.AEM_SelectMaterial, FirstTimeEvent.AEM_ChangeToolToPaint, 80, 0,
            TM.N_("Choose a material."));
        tools.Components.Add(Build(new CubeHint { Change = EditCubeChange.CubePainted }, FirstTimeEvent.AEM_TryPainting,
            FirstTimeEvent.AEM_SelectMaterial, 75, 0, HintScreens.Above(TM.N_("Click yourself colourful!"), HintScreens.Skip())));
        PointAt(tools.Find("Done")!, FirstTimeEvent.AEM_ExitEditMode, FirstTimeEvent.AEM_TryPainting, 70, 15,
            TM.N_("Finished? Take a look at yourself."));
        PointAt(screens.Wishes.Holder.Find("Move")!, FirstTimeEvent.AEM_ChangeAnimation, FirstTimeEvent.AEM_ExitEditMode, 65, 1,
            TM.N_("Make yourself jump."));
        PointAt(screens.Wishes.Holder.Find("Take a profile picture")!, FirstTimeEvent.AEM_UpdateProfilePicture,
            FirstTimeEvent.AEM_ChangeAnimation, 60, 4, TM.N_("Smile! Others see this picture."));
    }

    internal override IEnumerable<Sample> Samples => [.. HintScreens.Samples, .. TutorialScreens.Samples];

    /// <summary>Nobody is stopped while he plays: these make no sound, and there is nothing to be clicked.</summary>
    static Hint Play(BubbleHint hint, FirstTimeEvent teaches, FirstTimeEvent after, int priority, float delay, params string[] lines)
    {
        (hint.Mode, hint.OnShowSound) = (QBGameMode.Play, SoundStyle.NoSound);
        var bubble = HintScreens.Bubble(lines);
        // At the player's feet, or beside the meters in the corner.
        (bubble.Rect.AnchoredPosition, bubble.IsBeside) =
            (new(0, 100), hint.Targets.Exists(static target => target.Name is "Coins" or "Health"));
        return Build(hint, teaches, after, priority, delay, bubble);
    }

    /// <summary>Until it has been pressed.</summary>
    static void PointAt(SceneObject button, FirstTimeEvent teaches, FirstTimeEvent after, int priority, float delay, string text) =>
        button.Components.Add(Build(new ButtonHint { Button = button.Get<Button>(), Targets = [button] }, teaches, after, priority, delay,
            HintScreens.Bubble(text, HintScreens.Skip())));

    static Hint Build(BubbleHint hint, FirstTimeEvent teaches, FirstTimeEvent after, int priority, float delay, TextBubble bubble)
    {
        (hint.FirstTimeEvent, hint.PrerequisiteEvent, hint.Priority, hint.DelayBeforeShown, hint.BubbleTemplate) =
            (teaches, after, priority, delay, bubble);
        return hint;
    }
}
