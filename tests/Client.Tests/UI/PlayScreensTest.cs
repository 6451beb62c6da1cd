/*
 * Plays through the screens of play mode with simulated keys and clicks, and checks which windows
 * are open and whether the cursor is locked. One test follows the back key from the lobby through
 * popups to the pause menu, the other kills the player twice while messages lie below and above
 * the death windows. Both read the names on the UIStack, where two windows of play mode lie at the
 * bottom throughout. Work in the game is spread over frames, so each action is followed by a
 * number of frames or by a wait for its result.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Flow;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.UI;

/// <summary>The cursor lock and the back key on the screens of play mode, in a running game.</summary>
public sealed class PlayScreensTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose()
    {
        // The input state is static and would outlast this test, so held keys and the cursor lock
        // are cleared for the next one.
        Input.Reset();
        run.Dispose();
    }

    [Fact]
    public void BackKey_SeveralWindows_ClosesFrontmostAndRestoresCursorLock()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        run.Frames(5);
        var stack = Scenes.FindFirst<UIStack>()!;
        Assert.Equal((true, false, true, false), State());
        // In the lobby, the back key asks whether to leave, and then closes the confirmation.
        Press(Key.Escape);
        // The confirmation is the third name, above the two windows that are there anyway.
        Assert.Equal(3, stack.Names.Count());
        Press(Key.Escape);
        Assert.Equal(2, stack.Names.Count());

        // Sets the state directly instead of going through the lobby's buttons. The two frames let
        // the lobby disappear and the cursor lock take effect.
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        run.Frames(2);
        Assert.Equal((false, true, false, false), State());
        var popups = stack.FindAbove<IModalPopupCreator>()!;
        popups.Create("One", "");
        popups.Create("Two", "");
        run.Frames(2);
        Assert.Equal((false, false, false, false), State());
        Press(Key.Escape);
        // One popup is left above the two basic windows, so the cursor must stay free until the
        // second press closes that one too.
        Assert.Equal((3, false), (stack.Names.Count(), Input.CursorLocked));
        Press(Key.Escape);
        Assert.Equal((false, true, false, false), State());
        // Without a window, it pauses and resumes the game.
        Press(Key.Escape);
        Assert.Equal((true, false, false, true), State());
        // Players who have opened the menu themselves can use its buttons immediately.
        Press(Key.Down);
        Assert.NotNull(Interface.Selected);
        Press(Key.Escape);
        Assert.Equal((false, true, false, false), State());
        Assert.Empty(run.TakeErrors());

        (bool InLobby, bool CursorLocked, bool ShowsLobby, bool ShowsMenu) State() =>
            (QBGameControllerBase.PlayModeUI!.InLobbyState, Input.CursorLocked, Scenes.FindFirst<LobbyStateController>() is not null,
                Scenes.FindFirst<InGameMenu>() is not null);
    }

    /// <summary>Messages can appear at any time: before a window about the player's death, and in front of it.</summary>
    [Fact]
    public void Messages_PlayerDiesAndRevives_StayOpen()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var (player, stack) = (QBGameControllerBase.SpawnRoleDataMediatorLocal, Scenes.FindFirst<UIStack>()!);
        var popups = stack.FindAbove<IModalPopupCreator>()!;
        // A safe place must be known before the player dies, since the first death is meant to
        // offer reviving.
        run.Until(() => player.ReviveState.Value.CanSafelySpawn);
        popups.Create("One", "");
        Die();
        // Popups are listed as "Notice" whatever their title. The first is "One", the second was
        // opened in Die over the death message.
        Assert.Equal(["Notice", "Notice", "Revive"], Open());
        popups.Create("Over it", "");
        Scenes.FindFirst<ReviveUIHandler>()!.WatchAdButton.Click();
        // The revived player returns after a further window with a continue button, which has to
        // be clicked before IsAlive can be awaited.
        run.Until(() => Scenes.FindFirst<ContinueButtonLockCursor>() != null);
        Scenes.FindFirst<ContinueButtonLockCursor>()!.Button.Click();
        run.Until(() => QBGameControllerBase.LocalPlayer.IsAlive);
        // The revive window lay between the second and the third notice. It alone has gone, and
        // the message in front of it stays.
        Assert.Equal(["Notice", "Notice", "Notice"], Open());

        // Removes the known safe places and keeps new ones from being saved, so that the second
        // death leads to the respawn window instead.
        player.ReviveState.Value.ResetSafePostions();
        player.ReviveState.Value.SuppressSafeSpotSaving(60);
        Die();
        popups.Create("Over it", "");
        Scenes.FindFirst<DeathUIBoostMenuController>()!.OnRespawn();
        run.Until(() => QBGameControllerBase.LocalPlayer.IsAlive);
        run.Frames(2);
        Assert.All(Open(), window => Assert.Equal("Notice", window));
        // Three notices are left from the first death, one was opened in Die and one above.
        Assert.Equal(5, Open().Count());
        Assert.Empty(run.TakeErrors());

        void Die()
        {
            var body = QBGameControllerBase.LocalPlayer.PlayAvatar!.InteractableLocal;
            // The player can be invulnerable after spawning, so the damage waits until it can
            // kill.
            run.Until(() => !body.HasModifierEffect(AvatarModifierEffect.Invulnerable));
            body.TakeDamage(1000, null, PlayerKilledByType.Environmental);
            run.Until(() => Open().LastOrDefault() == "Killed");
            // This message covers the death message, so clicking there closes a window that is not
            // in front, and the next one must open above the message.
            popups.Create("Over it", "");
            Scenes.FindFirst<DeathMessage>()!.GoOnButton.Click();
            run.Until(() => Open().Last() is "Revive" or "Respawn");
        }

        // Leaves out the two basic windows. The query runs anew at each call, so waiting
        // conditions see the current stack.
        IEnumerable<string> Open() => stack.Names.Skip(2);
    }

    void Press(Key key)
    {
        // The key is held for one frame so that the game notices the press, and three more frames
        // let the windows react after its release.
        Input.FeedKey(key, true);
        run.Frames(1);
        Input.FeedKey(key, false);
        run.Frames(3);
    }
}
