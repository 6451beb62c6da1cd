/*
 * Checks which hint the activator shows, when it gives way to something else and when it counts as
 * learnt. Tests of the choice itself clear the events they need and add hints of their own, often
 * a bare Probe, to the editor's screens. Tests of the game's own hints name the players in
 * PlayersWithHints before joining. Frames then pass until the activator has chosen, and the result
 * is read from the hint's visibility, from Activator.Shown or from the noted events.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Hints;
using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.ThemeScreens;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Hints;

public sealed class HintChoiceTest : IDisposable
{
    readonly RunningGame run = new();

    /// <summary>
    /// Looked up on each use, so it also fits after a second join.
    /// </summary>
    static FirstTimeElementActivator Activator => Scenes.FindFirst<FirstTimeElementActivator>()!;

    static ModeControllerBase Screens => (ModeControllerBase)QBGameControllerBase.EditModeUI!;

    public void Dispose() => run.Dispose();

    [Fact]
    public void Hints_SeveralMakeSense_ShowsMostImportantOne()
    {
        run.Join("One", QBGameMode.Edit);
        // With priorities 5, 7 and 7 the tie goes to the hint added first.
        var ground = Screens.StackBottom;
        var (low, first, second) = (Add(ground, FirstTimeEvent.BM_TryPainting, 5), Add(ground, FirstTimeEvent.BM_ChangeMaterial, 7),
            Add(ground, FirstTimeEvent.BM_TryPaintingNewMaterial, 7));
        // Has the highest priority, 9, but must wait until ChangeMaterial, which the first hint
        // teaches, has occurred.
        var late = Add(ground, FirstTimeEvent.BM_ChangeToolToEdit, 9, after: FirstTimeEvent.BM_ChangeMaterial);
        Shows(first);

        // The hint returns after a window has covered it.
        var window = SceneObject.Create("Window");
        Screens.UIStack.Push(window, UIPushOption.Blocking, null, UIGroupFlags.Popup);
        // The hint must be seen to vanish, or the check after closing the window would pass
        // without any return.
        run.Until(() => !first.IsVisible);
        Screens.UIStack.Close(window);
        Shows(first);

        // It also returns after an important notification.
        WinningConditionNotificationManager.HurryUp(9900);
        run.Until(() => !first.IsVisible);
        Scenes.FindFirst<HurryUpNotification>()!.Close();
        Shows(first);

        // Completing the first hint fulfils the condition of the late one, so the order is 9, then
        // 7, then 5.
        foreach (var next in (Probe[])[late, second, low])
        {
            Activator.Object.GetAllBelow<Probe>().Single(static hint => hint.IsVisible).Complete();
            Shows(next);
        }
        Assert.Empty(run.TakeErrors());

        // Waits for the hint, then makes sure that no other probe is visible and that the
        // activator names the same event.
        void Shows(Probe hint)
        {
            run.Until(() => hint.IsVisible);
            Assert.Equal([hint], Activator.Object.GetAllBelow<Probe>().Where(static hint => hint.IsVisible));
            Assert.Equal(hint.FirstTimeEvent, Activator.Shown);
        }
    }

    [Fact]
    public void Hint_Skipped_AsksForConfirmationOnceAndNeverReturns()
    {
        run.Join("One", QBGameMode.Edit);
        var ground = Screens.StackBottom;
        // Marks skipping as not yet done, which makes the first skip ask for confirmation.
        FirstTimeEventManager.OverrideFirstTimeEvent(FirstTimeEvent.SkipEvent, false);
        var (first, second) = (Add(ground, FirstTimeEvent.BM_TryPainting, 7), Add(ground, FirstTimeEvent.BM_ChangeMaterial, 5));
        run.Until(() => first.IsVisible);
        first.SkipEvent();
        Scenes.FindFirst<FirstTimeEventSkipPopup>()!.Cancel();
        // Lets the cancelled skip take effect before visibility is checked again.
        run.Frames(2);
        run.Until(() => first.IsVisible);
        first.SkipEvent();
        Scenes.FindFirst<FirstTimeEventSkipPopup>()!.Ok();
        run.Until(() => second.IsVisible);
        second.SkipEvent();
        // One confirmation is enough: the second skip goes through at once and its event is
        // already noted on the next line.
        Assert.Null(Scenes.FindFirst<FirstTimeEventSkipPopup>());
        Assert.True(FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.BM_ChangeMaterial));
        run.Until(() => first.IsDestroyed && second.IsDestroyed);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void ShopHint_ShopAlreadyOpened_OtherShopHintsRemain()
    {
        run.Options.PlayersWithHints = ["One"];
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        // Opens the shop through the button to which the hint about team names belongs.
        Activator.Object.GetAllBelow<FirstTimeActivatableTeamNameMessage>().Single().Button!.Click();
        run.Frames(3);
        // Opening the shop completes just the hint that asks for it. The three about its contents
        // are still to come.
        Assert.Equal([true, false, false, false], new[] { FirstTimeEvent.BM_ClickClientShop, FirstTimeEvent.BM_TeamNamesMessage,
            FirstTimeEvent.BM_TriggerAreaMessage, FirstTimeEvent.BM_SpawnRolesMessage }
            .Select(FirstTimeEventManager.HasFirstTimeEventOccured));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>These players used to get the hint about the menu's key anyway, and none about its contents.</summary>
    [Fact]
    public void MenuHint_PlayerAlreadyOpenedMenu_DoesNotAppear()
    {
        run.Options.PlayersWithHints = ["One"];
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Frames(30);
        // Makes sure that the event wasn't noted before the menu opens, as otherwise the wait
        // below would prove nothing.
        Assert.False(FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.PM_ShowLobbyHotkey));
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
        run.Until(() => FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.PM_ShowLobbyHotkey), seconds: 10);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Its popup closes, which doesn't complete the hint.</summary>
    [Fact]
    public void Hint_InterruptedByMoreImportantOne_Returns()
    {
        run.Join("One", QBGameMode.Edit);
        var ground = Screens.StackBottom;
        FirstTimeEventManager.OverrideFirstTimeEvent(FirstTimeEvent.BM_TryDeletingCube, false);
        // A minimal popup: the fader works on this canvas group, and the popup and its box share
        // the same fader.
        var group = new CanvasGroup();
        var fader = new FirstTimeFadeHandler { CanvasGroup = group };
        var template = new Box("Popup") { Components = { group, fader } }.Add(new FirstTimeEventPopup { Fader = fader });
        var explaining = ground.Add(new FirstTimeActivatablePopupParentToSceneObject
            { FirstTimeEvent = FirstTimeEvent.BM_TryDeletingCube, PopupTemplate = template });
        run.Until(() => explaining.IsVisible);
        var urgent = Add(ground, FirstTimeEvent.BM_TryPainting, 5);
        run.Until(() => urgent.IsVisible);
        // The popup must be gone before the event is checked, since it is its closing that could
        // be mistaken for completion.
        run.Until(() => Scenes.FindFirst<FirstTimeEventPopup>() is null);
        run.Frames(2);
        Assert.False(FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.BM_TryDeletingCube));
        urgent.Complete();
        run.Until(() => explaining.IsVisible);
        // Here the popup closes by itself and not because of another hint, which does complete it.
        Scenes.FindFirst<FirstTimeEventPopup>()!.StartFadeWithSelfPop();
        run.Until(() => FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.BM_TryDeletingCube));
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Builders open windows more often than every five minutes, so they never saw the hints about the shop, publishing and themes.
    /// </summary>
    [Fact]
    public void HintAfterPause_WindowsOpenedMeanwhile_AppearsInTime()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        var hint = Add(Screens.StackBottom, FirstTimeEvent.BM_TryPainting, 5);
        hint.Pause = 3;
        run.Frames(250);
        Assert.False(hint.IsShowing);
        // The player learns something else.
        FirstTimeEventManager.OverrideFirstTimeEvent(FirstTimeEvent.BM_ChangeMaterial, false);
        // The pause counts from here. Before, 250 frames without such an event didn't bring the
        // hint up.
        FirstTimeEventManager.Note(FirstTimeEvent.BM_ChangeMaterial);
        // Five rounds of 25 frames with a window and 25 without make 250 frames. The last check at
        // the top comes after 200 of them, when the hint is still due.
        for (int i = 0; i < 5; i++)
        {
            Assert.False(hint.IsShowing);
            var window = SceneObject.Create("Window");
            Screens.UIStack.Push(window, UIPushOption.Blocking, null, UIGroupFlags.Popup);
            run.Frames(25);
            Screens.UIStack.Close(window);
            run.Frames(25);
        }
        // Just 125 frames have passed since the last window closed, fewer than the 200 after which
        // the hint was still missing. It appears in time only if windows don't start the wait
        // anew.
        run.Frames(100);
        Assert.True(hint.IsVisible);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>For example that for themes, if somebody else owns the game.</summary>
    [Fact]
    public void ButtonHint_ButtonDisabled_DoesNotAppear()
    {
        run.Join("One", QBGameMode.Edit);
        run.Frames(3);
        FirstTimeEventManager.OverrideFirstTimeEvent(FirstTimeEvent.BM_Themes, false);
        var button = Scenes.FindFirst<ThemeMenuButton>()!.Get<Button>()!;
        button.Interactable = false;
        var hint = button.Object.Add(new FirstTimeActivatableButtonPointer { FirstTimeEvent = FirstTimeEvent.BM_Themes, Button = button,
            PointToTransform = button.Object });
        run.Frames(100);
        Assert.False(hint.IsShowing);
        button.Interactable = true;
        // The same hint appears once the button works, so nothing but the button had held it back.
        run.Until(() => hint.IsVisible, seconds: 10);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Others can't publish the game, so the hints about the shop don't wait for that one.</summary>
    [Theory]
    [InlineData("One", FirstTimeEvent.BM_TakeScreenShot)]
    [InlineData("Two", FirstTimeEvent.BM_TeamNamesMessage)]
    public void HintsForOwner_OtherBuilder_AreLeftOut(string builder, FirstTimeEvent next)
    {
        run.Options.PlayersWithHints = ["One", "Two"];
        run.Join("One", QBGameMode.Edit);
        // One joins first and so owns the game. The second join is either his own return or that
        // of another builder.
        run.Join(builder, QBGameMode.Edit);
        run.Frames(3);
        Assert.Equal(builder == "One", QBGameControllerBase.LocalPlayer.PlanetOwnership == PlanetOwnershipType.Owner);
        // Hints above priority 33 are noted as done and drop out. The others lose their pause and
        // delay, so the next choice comes soon and depends on the builder.
        foreach (var hint in Activator.Object.GetAllBelow<FirstTimeActivatableElementBase>(includeInactive: true))
            if (hint.Priority > 33)
                FirstTimeEventManager.Note(hint.FirstTimeEvent);
            else
                (hint.Pause, hint.DelayBeforeShown) = (0, 0);
        run.Until(() => Activator.Shown != FirstTimeEvent.NoEvent, seconds: 10);
        Assert.Equal(next, Activator.Shown);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Clears the event before adding the hint, because one whose event has already occurred would
    /// have nothing left to teach.
    /// </summary>
    static Probe Add(SceneObject place, FirstTimeEvent teaches, int priority, FirstTimeEvent after = FirstTimeEvent.NoEvent)
    {
        FirstTimeEventManager.OverrideFirstTimeEvent(teaches, false);
        return place.Add(new Probe { FirstTimeEvent = teaches, Priority = priority, PrerequisiteEvent = after });
    }

    /// <summary>
    /// Adds nothing to its base. Its type alone lets the tests tell their own hints from those of
    /// the game.
    /// </summary>
    sealed class Probe : FirstTimeActivatableElementBase;
}
