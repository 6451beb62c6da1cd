/*
 * Plays a game with touch controls by feeding the mouse pointer and left button as a finger, and
 * checks walking, looking, jumping, menus and the place of the chat. Each test starts a session on
 * `run`, waits with `run.Until` for states that take some frames to arrive, acts, and finally
 * asserts that no errors were collected. The registered scenes are static state: the constructor
 * switches them to touch before a test joins, and `Dispose` switches them back for the tests that
 * follow.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SocialScreens;
using Pavuro.Client.UI;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Session;

/// <summary>Plays the game with touch input, simulated by the mouse.</summary>
public sealed class TouchTest : IDisposable
{
    readonly RunningGame run = new();

    public TouchTest() => GameScenes.Register(touch: true);

    public void Dispose()
    {
        // The game ends before the scenes are registered without touch, so it never runs with a
        // changed registration.
        run.Dispose();
        GameScenes.Register();
    }

    [Fact]
    public void Touch_DragsAndTaps_MoveLookAndJump()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        // The avatar can still be missing here. Null compared with true gives false, so the wait
        // just goes on.
        run.Until(() => QBGameControllerBase.LocalPlayer.PlayAvatar?.IsOnFoot == true);
        run.Frames(20);
        var avatar = QBGameControllerBase.LocalPlayer.PlayAvatar!;
        var (start, view) = (avatar.Transform.Position, Yaw());

        // An upward drag in the left part of the screen. The finger stays down afterwards, so the
        // avatar keeps walking while the wait polls its distance.
        Drag(new(0.2f, 0.3f), new(0.2f, 0.5f));
        run.Until(() => Vector3.Distance(start, avatar.Transform.Position) > 1);
        Input.FeedKey(Key.MouseLeft, false);
        run.Frames(30);
        // Once the finger is lifted, the avatar has 30 frames to slow down. The unchanged yaw,
        // within 1 degree, shows that this drag only moved the avatar and did not turn the view.
        Assert.InRange(avatar.VelocityRelative.Length(), 0, 1);
        Assert.Equal(view, Yaw(), 1f);

        // The same gesture further right, over a fifth of the screen's width, has to turn the
        // camera instead.
        Drag(new(0.6f, 0.5f), new(0.8f, 0.5f));
        Input.FeedKey(Key.MouseLeft, false);
        run.Frames(30);
        Assert.InRange(Numbers.AngleBetween(view, Yaw()), 40, 120);

        var button = Scenes.FindFirst<JumpTouchForwardingButton>()!.Rect;
        // The pointer rests on the middle of the button for one frame before the press, so the
        // touch begins on the button and not where the last drag ended.
        Input.FeedPointer(button.ToScreen((button.Min + button.Max) / 2));
        run.Frames(1);
        Input.FeedKey(Key.MouseLeft, true);
        run.Until(() => avatar.RigidBody.IsJumping);
        Input.FeedKey(Key.MouseLeft, false);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Hosts can't know which controls the players use whom they invite.</summary>
    [Theory]
    [InlineData(QBGameMode.Edit)]
    [InlineData(QBGameMode.CharacterEditor)]
    public void Touch_InvitedToBuild_ExplainsWhatIsMissing(QBGameMode mode)
    {
        run.Start("One", mode);
        run.Until(() => Loop.Quitting);
        Assert.Contains("keyboard", QBGameControllerBase.DisconnectMessage!.Reason);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Players had to choose their team again. Meanwhile, the next round began without them.</summary>
    [Fact]
    public void Menu_ClosedBetweenRoundsOrWhileDead_ReturnsToGame()
    {
        // The arena has to be replaced before joining, as the client then loads it.
        run.RestartWith(TestArenas.All["pitch-kills"]);
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        var (screens, avatar) = (QBGameControllerBase.PlayModeUI!, QBGameControllerBase.LocalPlayer.PlayAvatar!);
        screens.InLobbyState = false;
        Begin(QBGameStateType.RoundEnded);
        run.Until(() => avatar.CurrentState == AvatarRuntimeState.Wait);
        OpenMenuAndPlay();
        Begin(QBGameStateType.Round);
        // The menu was closed while the avatar waited between rounds. It must play as soon as the
        // round begins, without being asked for a team.
        Assert.Equal((false, AvatarRuntimeState.Playing), (screens.InLobbyState, avatar.CurrentState));
        Assert.Null(Scenes.FindFirst<TeamMenu>());
        Assert.Empty(run.TakeErrors());

        // The same for dead players, who get their offers again.
        avatar.InteractableLocal.TakeDamage(1000, null, PlayerKilledByType.Fire);
        run.Until(() => avatar.IsInMode(SpawnRoleModeType.Dead));
        OpenMenuAndPlay();
        run.Frames(2);
        Assert.False(screens.InLobbyState);
        Assert.Null(Scenes.FindFirst<TeamMenu>());
        Assert.Empty(run.TakeErrors());

        void OpenMenuAndPlay()
        {
            screens.InLobbyState = true;
            run.Frames(2);
            // Takes the first lobby button that has a `Button` to click, as the others would give
            // null. The click has to close the menu, which the callers assert.
            Scenes.FindFirst<InGameMenu>()!.Object.GetAllBelow<LobbyStateButton>().Find(play => play.Button != null)!.Button!.Click();
        }

        void Begin(QBGameStateType state)
        {
            QBGameControllerBase.Game.NetworkGameStateListener.ChangeState(
                state, QBNetworkGame.ServerTimeInMilliSeconds, 20_000, fromSnapshot: false);
            run.Frames(3);
        }
    }

    /// <summary>It covered the health of players with a shield, or in games with coins.</summary>
    [Fact]
    public void Chat_ManyMeters_IsBelowThem()
    {
        run.RestartWith(Showroom.Create);
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        QBGameControllerBase.LocalPlayer.PlayAvatar!.InteractableLocal.RestoreShield(50);
        run.Until(() => Scenes.FindFirst<GameMeterShield>() is not null && Scenes.FindFirst<GameMeterGameCoin>() is not null);
        run.Frames(3);
        var (health, chat) = (Scenes.FindFirst<GameMeterHealth>()!.Rect, Scenes.FindFirst<AndroidChatController>()!.Rect);
        // Screen positions grow upwards, so the top edge of the chat must lie lower than the
        // bottom edge of the health meter.
        Assert.True(chat.ToScreen(chat.Max).Y < health.ToScreen(health.Min).Y);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>In each frame, the result checked a key that only builders have, and filled the log with warnings.</summary>
    [Fact]
    public void RoundResult_IsShown_LogsNoWarnings()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var game = QBGameControllerBase.Game;
        game.NetworkGameStateListener.ChangeState(
            QBGameStateType.RoundEnded, QBNetworkGame.ServerTimeInMilliSeconds, 20_000, fromSnapshot: false);
        game.OnWinningConditionFulfilled.All!.Invoke(new(new TimeLimit(new(null, 100, game.GameStatCounterManager))));
        run.Until(() => Scenes.FindFirst<WinningConditionDebriefing>()!.Debriefing.Object.ActiveSelf);

        // Collecting starts only when the result is visible, so warnings from joining or loading
        // don't count.
        var warnings = new List<string>();
        Log.Received += Collect;
        run.Frames(5);
        // The event is static. Unsubscribing before the assertions keeps this handler out of later
        // tests even if one fails.
        Log.Received -= Collect;
        Assert.Empty(warnings);
        Assert.Empty(run.TakeErrors());

        void Collect(LogType type, string message, string stackTrace)
        {
            if (type == LogType.Warning)
                warnings.Add(message);
        }
    }

    static float Yaw() => MainCameraManager.Instance.Transform.Angles.Y;

    /// <summary>Keeps the finger down. Positions are fractions of the screen, from the lower left.</summary>
    void Drag(Vector2 from, Vector2 to)
    {
        var screen = new Vector2(Screen.Width, Screen.Height);
        Input.FeedPointer(from * screen);
        run.Frames(1);
        Input.FeedKey(Key.MouseLeft, true);
        // Takes 21 steps with a frame for each, from exactly `from` (0/20) to exactly `to`
        // (20/20). Releasing the button is left to the caller.
        for (int i = 0; i <= 20; i++)
        {
            Input.FeedPointer(Vector2.Lerp(from, to, i / 20f) * screen);
            run.Frames(1);
        }
    }
}
