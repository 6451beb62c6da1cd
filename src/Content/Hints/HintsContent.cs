/*
 * Declares which hints appear while playing, building and editing the avatar. Each hint is a
 * component on an object of the screens, with the event that it teaches, the event that must come
 * first, a priority and a delay. Prerequisites chain the hints together, and Teach writes these
 * fields for all of them. Play and Shape set the mode before that, while PointAt also ties a hint
 * to a button. The Fill methods only furnish the screens; the activator from HintScreens.AddTo
 * chooses among the hints later.
 */
using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Flow;
using Pavuro.Client.Hints;
using Pavuro.Client.Inventory;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.UI;
using Pavuro.Cubes;
using Pavuro.Foundation;
using Pavuro.Model;
using static Pavuro.Model.FirstTimeEvent;

namespace Pavuro.Content;

/// <summary>
/// The hints for new players, and their order. Later hints have a lower priority, so that they never replace one that the player is still
/// reading.
/// </summary>
sealed class HintsContent : ModuleContent
{
    /// <summary>Seconds between two hints about features that new builders don't need yet.</summary>
    const float Later = 300;

    /// <summary>In seconds. Deaths, notifications and windows would restart longer delays again and again.</summary>
    const float MaxDelay = 20;

    internal override void FillScreens(ModeScreens screens) => HintScreens.AddTo(screens);

    internal override void FillPlay(PlayModeScreens screens)
    {
        var display = screens.Display.Holder;
        // Takes the meters that are in the holder at this moment, so they must have been added
        // before. Level and Time are left out by name, and a meter with any other name counts as a
        // goal. The hint is created once, and just one of the two branches below uses it.
        var goal = new FirstTimeActivatablePointerObjectives { VisibleDuration = 5, WinningConditionTransforms =
            [.. screens.GameMeters.Holder.Children.Where(static meter => meter.Name is not ("Level" or "Time"))],
            BubbleContent = [HintScreens.Line("")] };
        // Touch screens have other controls, which show their own icons.
        if (screens.IsTouch)
        {
            // The only hint in play on touch screens, as the method ends here. There is no welcome
            // to wait for, so it has no prerequisite.
            display.Components.Add(Play(goal, PM_WinningConditions, NoEvent, 70, 3));
            return;
        }
        // Found by name, so renaming a meter means changing the name here too.
        var (health, coins) = (screens.PlayerMeters.Holder.Find("Health")!, screens.PlayerMeters.Holder.Find("Coins")!);
        // The start of the chain in play: most hints below wait for this event, directly or
        // through another one. Pressing a movement key closes the window, since that shows that
        // the player has understood it.
        display.Components.Add(Play(new FirstTimeActivatablePopupPressKeyToSkip { Popup = HintScreens.Welcome(),
            KeysToDetect = [PavuroControls.MoveForward, PavuroControls.MoveLeft, PavuroControls.MoveBackwards, PavuroControls.MoveRight] },
            PM_WelcomeScreen, NoEvent, 80, 1));
        // The same hint as on touch screens, but here it follows the welcome.
        display.Components.Add(Play(goal, PM_WinningConditions, PM_WelcomeScreen, 70, 2));
        display.Components.Add(Play(About(coins, 4, TM.N_("Coins. Spend them where you see a price.")),
            PM_GameCoins, PM_WinningConditions, 60, 2));
        var use = display.Find("Use")!;
        // Carries the same event as the hint below, so that using the control counts as learning
        // it.
        use.Add(new FirstTimeControlUsed { FirstTimeEvent = PlayModeEvent, Control = PavuroControls.Use });
        display.Components.Add(Play(About(use, 3, TM.N_("{Use} drive, open, buy, switch")), PlayModeEvent, PM_WelcomeScreen, 50, 0.3f));
        // Priority 75 puts it before the goals with 70, although both wait for the welcome and it
        // is added later. The order of these statements doesn't decide.
        display.Components.Add(Play(About<FirstTimeActivatablePointerHealth>(health, 4, TM.N_("Your health. Keep an eye on it.")),
            PM_HealthBar, PM_WelcomeScreen, 75, 0));
        // A minute is longer than MaxDelay, so Teach turns it into a pause of 60 seconds and a
        // delay of 1.
        display.Components.Add(Play(new FirstTimeActivatableMessageStayForSeconds { StayTimeInSeconds = 4,
            MessageText = TM.N_("{Escape} menu and all keys"),
            FirstTimeEventMessageTemplate = HintScreens.Message(Anchor.Bottom, new(0, Look.Large)) },
            PM_ShowLobbyHotkey, PM_WelcomeScreen, 30, 60));
        display.Components.Add(Play(new FirstTimeActivatableWayHome { MessageText = TM.N_("{Respawn} back to land"),
            FirstTimeEventMessageTemplate = HintScreens.Message(Anchor.Bottom, new(0, Look.Large)) },
            PM_ShowRespawnButton, PM_WelcomeScreen, 75, 0));

        // Lobby may be null, but not for the screens that get past the return for touch above.
        screens.Lobby!.Holder.Components.Add(Play(new FirstTimeActivatableRewardFirstLobby(), PM_LobbyState, NoEvent, 90, 0));
        var menu = screens.Menu.Holder;
        // Players who open the menu don't need the hint about its key.
        menu.Components.Add(new FirstTimeEventSetActiveOnEnable { FirstTimeEvent = PM_ShowLobbyHotkey });
        // The menu can be closed while the screens are filled, so the search includes inactive
        // objects.
        var players = screens.Main.Holder.GetBelow<PlayerListButton>(includeInactive: true)!.Object;
        // The mode is given because PointAt otherwise assumes Edit, and this hint belongs to play.
        // Being alone gives no reason to look at the list, hence at least two players.
        PointAt(players, new FirstTimeActivatablePointerPlayerList
            { PlayersRequiredForShowingPlayerList = 2, SkipElement = HintScreens.GotIt() },
            PM_ViewPlayers, PM_ShowLobbyHotkey, 20, 1, TM.N_("Who's here? Make friends."), QBGameMode.Play);
        // The button is on the right of the menu, where there is no other button beside it.
        PointAt(menu.GetBelow<RespawnButton>(includeInactive: true)!.Object, new FirstTimeActivatableGotItPointer
            { SkipElement = HintScreens.GotIt(), PointerBodyDirectionOffset = -Vector2.UnitX },
            PM_RespawnButtonPointer, PlayModeEvent, 15, 1, TM.N_("Stuck? Respawn here."), QBGameMode.Play);
        // The last button is on the right, too.
        PointAt(menu.GetBelow<ShopButton>(includeInactive: true)!.Object, new FirstTimeActivatableButtonPointer
            { PointerBodyDirectionOffset = -Vector2.UnitX }, PM_AccessoryShop, PM_RespawnButtonPointer, 10, 1,
            TM.N_("Hats and wings"), QBGameMode.Play);

        // This button is on a play screen, yet its hint keeps the mode Edit, PointAt's default,
        // because it is for builders who are trying out their own world. Its delay of 20 equals
        // MaxDelay and so still counts as a delay, not as a pause.
        var back = display.GetBelow<LeavePlayModeButton>(includeInactive: true)!.Object;
        PointAt(back, new FirstTimeActivatableExitPlayInEditPointer
            { LeavePlayInEdit = back, SkipAllowed = false, OnShowSound = SoundStyle.NoSound },
            BM_ExitPlayInEditModeFromPlayMode, NoEvent, 90, 20, TM.N_("Want to change something?"));
        // Uses Teach and not Play, so the mode stays as the hint's class has it. The sound
        // therefore has to be turned off here.
        menu.Components.Add(Teach(new FirstTimeActivatableExitPlayInEditPopup
            { MessageText = TM.N_("{TogglePlayInEditor} back to building"),
                FirstTimeEventMessageTemplate = HintScreens.Message(Anchor.Bottom, new(0, Look.Large)), OnShowSound = SoundStyle.NoSound },
            BM_ExitPlayInEditModeFromLobbyState, NoEvent, 80, 0));
    }

    internal override void FillBuilding(EditModeScreens screens)
    {
        TutorialScreens.AddTo(screens);
        var (ground, things, world) = (screens.Bottom.Holder, screens.ThingTools.Holder, screens.WorldTools.Holder);
        // The first lessons form a chain: welcome, camera, flying, rising, then the first cube.
        // Each one names the event of the one before as its prerequisite, and the priorities fall
        // from 95 to 75. Whoever inserts a lesson must also change the prerequisite of the next.
        ground.Components.Add(Teach(Say(TM.N_("You can change everything here."), 3), BM_WelcomeScreen, NoEvent, 95, 1));
        ground.Components.Add(Teach(Explain(HintScreens.LookingAround()), BM_CubeEditCameraControls, BM_WelcomeScreen, 90, 0));
        ground.Components.Add(Teach(Explain(HintScreens.Flying()), BM_CubeEditMovementControls, BM_CubeEditCameraControls, 85, 0));
        ground.Components.Add(Teach(Explain(HintScreens.Rising()), BM_CubeEditHeightControls, BM_CubeEditMovementControls, 80, 0));
        // The invitation with its two answers takes the place of the skip button, which PointAt
        // adds only when none is set.
        PointAt(world.Find("Learn to shape cubes")!, new FirstTimeActivatableCubeTutorialPointer
            { SkipElement = HintScreens.Invitation() },
            BM_ClickTutorialCube, BM_CubeEditHeightControls, 75, 2, TM.N_("Shape your first cube. Takes two minutes."));
        // No hint in this class teaches BM_CubeTutorialDone, so the event has to come from
        // somewhere else, also when the player declines the tutorial. Nearly everything below
        // depends on it, because this hint leads to the others.
        PointAt(things.Find("Place things")!, BM_TryOpenInventory, BM_CubeTutorialDone, 65, 2,
            TM.N_("{OpenInventory} trees, doors, weapons"));
        // The hints go on the template of the window, so that the window made from it has them.
        var inventory = screens.Find<PlayerInventoryController>()!.WindowTemplate.Object;
        // Waits for the inventory hint on the button, and its own event in turn unlocks the
        // introduction with priority 55.
        inventory.Components.Add(Teach(new FirstTimeActivatableBazookaPopup { OnShowSound = SoundStyle.NoSound },
            BM_PlaceBazooka, BM_TryOpenInventory, 60, 0));
        // Above the window.
        inventory.Components.Add(Teach(Say(TM.N_("Pick something, then click where it belongs."), 4, below: Look.Tiny),
            BM_InventoryIntroduction, BM_PlaceBazooka, 55, 0));
        // No button is given here, so PointAt has nothing to work with. Teach sets the order, and
        // the hint gets its bubble and its closing button directly.
        ground.Components.Add(Teach(new FirstTimeActivatableLogicPointer
            { BubbleContent = [HintScreens.Line(TM.N_("Right-click it: what can it do?"))], SkipElement = HintScreens.GotIt() },
            BM_ClickSettings, BM_TryOpenInventory, 50, 0));
        // Without delay, because the slope has just surprised the player.
        ground.Components.Add(Teach(new FirstTimeActivatableSlopePointer
            { BubbleContent = [HintScreens.Line(TM.N_("The slope is filled up. Click on top: your cube goes there."))],
                SkipElement = HintScreens.GotIt(), Size = 2 },
            CubeEditEvents, NoEvent, 97, 0));
        var trial = world.Find("Try the world out")!;
        // Set up by hand and not by PointAt: it gets the same button, target and bubble, but no
        // FirstTimeButtonClicked is added and the mode stays as the class has it.
        trial.Components.Add(Teach(new FirstTimeActivatableButtonPointerEnterEditMode
            { Button = trial.Get<Button>(), PointToTransform = trial, SkipElement = HintScreens.Skip(),
                BubbleContent = [HintScreens.Line(TM.N_("{TogglePlayInEditor} play in your own world!"))] },
            BM_EnterPlayInEditMode, BM_TryOpenInventory, 45, 8));
        // At 15 seconds this is still a real delay. From the shop on, the hints about single
        // features use Later and become pauses.
        PointAt(things.Find("Begin a new model")!, BM_AddCubeModel, BM_EnterPlayInEditMode, 40, 15,
            TM.N_("{CreateNewModel} build something of your own"));

        // Players who stay longer learn the rest step by step.
        var shop = things.Find("Buy more things")!;
        // As with the inventory, hints on the template reach the window that players open.
        var window = screens.Find<EditModeClientShopController>()!.WindowTemplate.Object;
        // Must remain the first PointAt for this button. The first call decides which event a
        // press stands for, and three more hints use the same button below.
        PointAt(shop, BM_ClickClientShop, BM_AddCubeModel, 35, Later, TM.N_("{OpenShop} there is more in the shop"));
        // Belongs to the hint before it: that one leads to the shop, this one continues inside its
        // window without delay.
        window.Components.Add(Teach(new FirstTimeActivatableClientShopInventoryGotoCategory { OnShowSound = SoundStyle.NoSound },
            BM_FirstTimeClientShopInventory, BM_ClickClientShop, 34, 0));
        // Only for the owner, like the hint about publishing. Hints that other builders should see
        // must not have these events as prerequisites, or they would wait for something that never
        // comes.
        PointAt(world.Find("Take the game's picture")!, new FirstTimeActivatableButtonPointer { IsForOwner = true }, BM_TakeScreenShot,
            BM_ClickClientShop, 33, Later, TM.N_("Take your game's picture."));
        // A label of its own and not a HintScreens.Line, because the component below changes its
        // text to suit the player's level.
        var level = new Label("Level") { Text = "Finished? Publish it, and others can play.", Wraps = false };
        // Later is a property of this component here, not the constant with the same name. Its
        // text has a place, {0}, for the required level.
        level.Add(new FirstTimeSystemGetPublishLevelRequired { LevelRequired = level,
            Later = TM.N_("From level {0} on you can let others play it.") });
        var publish = world.Find("Publish the game")!;
        // Passes no text, so PointAt keeps the label as the content of the bubble.
        PointAt(publish, new FirstTimeActivatableButtonPointer { BubbleContent = [level], IsForOwner = true }, BM_PublishPlanetInfo,
            BM_TakeScreenShot, 32, Later);
        PointAt(world.Find("Theme options")!, BM_Themes, BM_PublishPlanetInfo, 31, Later, TM.N_("Another sky? Choose a theme."));
        // Only the owner can publish the game and choose a theme, so the other hints don't wait for those.
        PointAt(shop, new FirstTimeActivatableTeamNameMessage(), BM_TeamNamesMessage, BM_ClickClientShop, 30, Later,
            TM.N_("Give your teams names: get the Team Editor in the shop."));
        // Second half of a pair: the hint on the shop button sends the player here, and this one
        // waits for its event. The pairs about trigger areas and spawn roles work alike, each with
        // a priority one lower for the part in the window.
        window.Components.Add(Teach(new FirstTimeActivatableTeamNamePopup { OnShowSound = SoundStyle.NoSound }, BM_TeamNamesInventory,
            BM_TeamNamesMessage, 29, 0));
        PointAt(shop, new FirstTimeActivatableTriggerAreaMessage(), BM_TriggerAreaMessage, BM_ClickClientShop, 28, Later,
            TM.N_("Want something to happen where players go? Get a Trigger Cube in the shop."));
        window.Components.Add(Teach(new FirstTimeActivatableTriggerAreaInventoryHighlight { OnShowSound = SoundStyle.NoSound },
            BM_TriggerAreaInventory, BM_TriggerAreaMessage, 27, 0));
        PointAt(shop, new FirstTimeActivatableSpawnRoleMessage(), BM_SpawnRolesMessage, BM_ClickClientShop, 26, Later,
            TM.N_("Giants, thieves, healers: the shop has classes for your players."));
        window.Components.Add(Teach(new FirstTimeActivatableSpawnRolesInventoryHighlight { OnShowSound = SoundStyle.NoSound },
            BM_SpawnRolesInventory, BM_SpawnRolesMessage, 25, 0));

        // The features that earn the owner gold.
        PointAt(world.GetBelow<GameSetupButton>(includeInactive: true)!.Object, BM_ClickTierMenu, BM_PublishPlanetInfo, 24, Later,
            TM.N_("Reward your players: with tiers and boosters."));
        // The setup menu is one of several shared windows and is recognized by its component.
        // First throws an exception if no template has it, so the shared windows must be
        // registered before this method runs.
        var setup = screens.Find<SharedWindows>()!.Windows.Select(static shared => shared.Template)
            .First(static template => template.Get<GameSetupMenu>() is not null);
        // There are other buttons beside these.
        PointAt(setup.Find("Boosters")!, new() { PointerBodyDirectionOffset = -Vector2.UnitX }, BM_ClickBoostMenu, BM_ClickTierMenu, 23, 1,
            TM.N_("What can players buy?"));
        // The bubble goes above this button, unlike the one for Boosters, which goes to the side.
        // Both follow after a second, because the player has just opened the menu.
        PointAt(setup.Find("Earnings")!, new() { PointerBodyDirectionOffset = Vector2.UnitY }, BM_ClickEarningMenu, BM_ClickBoostMenu, 22,
            1, TM.N_("What have they paid so far?"));
    }

    internal override void FillAvatarEditor(AvatarEditorScreens screens)
    {
        // All hints for the avatar form one chain without branches, from the welcome with 95 to
        // selling with 40. A missing event therefore holds back everything after it, and a new
        // step has to be linked on both sides.
        TutorialScreens.AddTo(screens);
        var (ground, tools, wishes) = (screens.Bottom.Holder, screens.Tools.Object, screens.Wishes.Holder);
        ground.Components.Add(Shape(Say(TM.N_("This is you. Change what you like."), 3), AEM_WelcomeScreen, NoEvent, 95, 1));
        ground.Components.Add(Shape(new FirstTimeActivatablePointerAvatarBody
            { BubbleContent = [HintScreens.Line(TM.N_("Click a part of your body."))], SkipElement = HintScreens.Skip(),
                BubbleWorldSpaceOffset = new(0, 1.3f, 0) },
            AEM_ClickBody, AEM_WelcomeScreen, 90, 0));
        // The tools are found by their full descriptions, so a reworded description must be
        // changed here as well.
        var (edit, paint, delete) = (tools.Find("Click to add cubes, drag faces, edges and corners")!,
            tools.Find("Paint cubes")!, tools.Find("Take cubes away")!);
        // A tool is taught in two steps: Point leads to its button, then Try waits for a change
        // made with it. Painting has the choice of a material in between.
        Point(paint, AEM_ChangeToolToPaint, AEM_ClickBody, 85, 1, TM.N_("Take the brush."));
        Point(tools.Find("Choose the material")!, AEM_SelectMaterial, AEM_ChangeToolToPaint, 80, 0, TM.N_("Choose a material."));
        Try(TM.N_("Click yourself colorful!"), EditCubeChange.CubePainted, AEM_TryPainting, AEM_SelectMaterial, 75);
        // Waits 15 seconds after the first painted cube, so that the player can go on painting
        // undisturbed.
        Point(tools.Find("Done")!, AEM_ExitEditMode, AEM_TryPainting, 70, 15, TM.N_("Finished? Take a look at yourself."));
        Point(wishes.Find("Move")!, AEM_ChangeAnimation, AEM_ExitEditMode, 65, 1, TM.N_("Make yourself jump."));
        Point(wishes.Find("Take a profile picture")!, AEM_UpdateProfilePicture, AEM_ChangeAnimation, 60, 4,
            TM.N_("Smile! Others see this picture."));

        // These follow the next time that the player edits the avatar.
        Point(edit, AEM_ChangeToolToEdit, AEM_UpdateProfilePicture, 55, 1, TM.N_("Now change your shape. Take the cube."));
        Try(TM.N_("Click to add a cube."), EditCubeChange.CubeAdded, AEM_TryAddingCube, AEM_ChangeToolToEdit, 54);
        // The steps with the cube are one priority apart and have no delay, so each follows as
        // soon as the previous one is done.
        Try(TM.N_("Hold the middle of a side and drag."), EditCubeChange.FaceMoved, AEM_TryExtrudingCube, AEM_TryAddingCube, 53);
        Try(TM.N_("Now drag an edge."), EditCubeChange.EdgeMoved, AEM_TryTiltingCube, AEM_TryExtrudingCube, 52);
        Point(delete, AEM_ChangeToolToDelete, AEM_TryTiltingCube, 51, 1, TM.N_("Too much of it? Take the eraser."));
        Try(TM.N_("Click what should go."), EditCubeChange.CubeDeleted, AEM_TryDeletingCube, AEM_ChangeToolToDelete, 50);
        Point(wishes.Find("Reset")!, AEM_ResetAvatarHere, AEM_TryDeletingCube, 45, 30, TM.N_("Get your first avatar back here."));
        Point(wishes.Find("Sell avatar")!, AEM_SellAvatarInfo, AEM_ResetAvatarHere, 40, 30, TM.N_("Let others buy your avatar."));

        // Shortens PointAt for the avatar editor: a new pointer each time, and the mode that
        // PointAt would otherwise set to Edit.
        void Point(SceneObject button, FirstTimeEvent teaches, FirstTimeEvent after, int priority, float delay, string text) =>
            PointAt(button, new FirstTimeActivatableButtonPointer(), teaches, after, priority, delay, text, QBGameMode.CharacterEditor);

        // Has no button to point at, so the hint goes on the tools and shows a task. It checks for
        // a single kind of change, so painting doesn't complete the task of adding a cube.
        void Try(string text, EditCubeChange change, FirstTimeEvent teaches, FirstTimeEvent after, int priority) =>
            tools.Components.Add(Shape(new FirstTimeActivatableEditToolPopup { PopupTemplate = TutorialScreens.Task(text),
                CubeChangesToCheck = [change] }, teaches, after, priority, 0));
    }

    internal override IEnumerable<Sample> Samples => [.. HintScreens.Samples, .. TutorialScreens.Samples];

    /// <summary>
    /// Every hint passes through here, and its old order and delays are overwritten. Up to MaxDelay
    /// the time is a delay: 15 gives no pause and a delay of 15. Anything longer becomes a pause
    /// with a short delay: Later gives a pause of 300 and a delay of 1. That way an interruption
    /// restarts only the last second, not the five minutes.
    /// </summary>
    internal static T Teach<T>(T hint, FirstTimeEvent teaches, FirstTimeEvent after, int priority, float delay)
        where T : FirstTimeActivatableElementBase
    {
        (hint.FirstTimeEvent, hint.PrerequisiteEvent, hint.Priority) = (teaches, after, priority);
        (hint.Pause, hint.DelayBeforeShown) = delay <= MaxDelay ? (0f, delay) : (delay, 1f);
        // The same object, with its own type, so that calls can be nested in Components.Add.
        return hint;
    }

    /// <summary>Hints during play don't interrupt the player: they make no sound, and there is nothing to click.</summary>
    static FirstTimeActivatableElementBase Play(FirstTimeActivatableElementBase hint, FirstTimeEvent teaches, FirstTimeEvent after,
        int priority, float delay)
    {
        (hint.EventAllowedForMode, hint.OnShowSound) = (QBGameMode.Play, SoundStyle.NoSound);
        // Teach doesn't touch the mode or the sound. A sound that the caller has set is lost,
        // though.
        return Teach(hint, teaches, after, priority, delay);
    }

    /// <summary>
    /// The counterpart of Play for the avatar editor. It sets only the mode, so these hints keep
    /// the sound of their class.
    /// </summary>
    static FirstTimeActivatableElementBase Shape(FirstTimeActivatableElementBase hint, FirstTimeEvent teaches, FirstTimeEvent after,
        int priority, float delay)
    {
        hint.EventAllowedForMode = QBGameMode.CharacterEditor;
        return Teach(hint, teaches, after, priority, delay);
    }

    /// <summary>
    /// For things that need no pointer class of their own. Health uses the generic form, because
    /// its class derives from this one.
    /// </summary>
    static FirstTimeActivatablePointerGameMeters About(SceneObject thing, float seconds, string text) =>
        About<FirstTimeActivatablePointerGameMeters>(thing, seconds, text);

    /// <summary>
    /// The constraint new() lets this create the derived class itself, while the fields come from
    /// the common base.
    /// </summary>
    static T About<T>(SceneObject thing, float seconds, string text) where T : FirstTimeActivatablePointerGameMeters, new() => new()
    {
        PointToTransform = thing, VisibleDuration = seconds, BubbleContent = [HintScreens.Line(text)],
        PointerBodyDirectionOffset = -Vector2.UnitX,
    };

    /// <param name="below">Distance from the top edge of the screen.</param>
    static FirstTimeActivatableMessageStayForSeconds Say(string text, float seconds, float below = Look.Large) => new()
    {
        MessageText = text, StayTimeInSeconds = seconds,
        FirstTimeEventMessageTemplate = HintScreens.Message(Anchor.Top, new(0, -below)),
    };

    /// <summary>
    /// The popup is passed as a template, complete with the components that follow the player's
    /// keys or mouse.
    /// </summary>
    static FirstTimeActivatablePopupParentToSceneObject Explain(FirstTimeEventPopup popup) => new() { PopupTemplate = popup };

    /// <summary>Points at a button until it has been pressed.</summary>
    static void PointAt(SceneObject button, FirstTimeEvent teaches, FirstTimeEvent after, int priority, float delay, string text) =>
        PointAt(button, new FirstTimeActivatableButtonPointer(), teaches, after, priority, delay, text);

    /// <summary>Players who have already pressed the button don't see this hint, but do see later ones about the same button.</summary>
    static void PointAt(SceneObject button, FirstTimeActivatableButtonPointer hint, FirstTimeEvent teaches, FirstTimeEvent after,
        int priority, float delay, string text = "", QBGameMode mode = QBGameMode.Edit)
    {
        (hint.Button, hint.PointToTransform, hint.EventAllowedForMode) = (button.Get<Button>(), button, mode);
        // An empty text keeps the content that the caller has set, such as the label about
        // publishing.
        if (text.Length > 0)
            hint.BubbleContent = [HintScreens.Line(text)];
        // Keeps a button from the caller, such as GotIt or the invitation, and otherwise adds the
        // small cross.
        hint.SkipElement = hint.SkipElement.OrNull() ?? HintScreens.Skip();
        // Only the first hint on a button adds these, so a press stands for that hint's event
        // alone. On the shop button this is BM_ClickClientShop: a player who has been to the shop
        // still gets the later hints about teams, triggers and classes. The order of the calls for
        // one button therefore matters.
        if (button.Get<FirstTimeButtonClicked>() is null)
        {
            // Has the same event as the hint, so that a press counts even if the hint has never
            // been shown.
            button.Components.Add(new FirstTimeButtonClicked { FirstTimeEvent = teaches, Button = hint.Button });
            button.Components.Add(new FirstTimeRequestActivatableElementsEvaluation());
        }
        button.Components.Add(Teach(hint, teaches, after, priority, delay));
    }
}
