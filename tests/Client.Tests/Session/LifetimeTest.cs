/*
 * Starts and ends sessions in one process, by closing the window, quitting in the game, joining
 * again or failing to start, and checks that nothing of them remains. Much of the client's state
 * is static, so a forgotten value or event handler would reach the next session. Two tests keep
 * only weak references to the games and let UntilGone collect garbage until enough of them are
 * dead. Others compare settings before and after a new join, or count what the session service was
 * told.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Session;

/// <summary>Starts and ends the game repeatedly.</summary>
public sealed class LifetimeTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void Game_StartedAndEndedRepeatedly_ReleasesSessions()
    {
        var sessions = new List<WeakReference>();
        for (int i = 0; i < 8; i++)
        {
            // Edit is used for 0, 1, 4 and 5, Play for the others. As even numbers close the
            // window and odd ones quit in the game, each mode ends in both ways, twice.
            run.Join("One", i % 4 < 2 ? QBGameMode.Edit : QBGameMode.Play);
            run.Frames(5);
            sessions.Add(new(QBGameControllerBase.Game));
            if (i == 2)
                LookAround();
            // Ended by closing the window, or by the player in the game.
            if (i % 2 == 0)
                Loop.Quit();
            else
                QBGameControllerBase.ApplicationQuit(null);
            run.Until(() => Loop.Quitting);
            Scenes.Clear();

            // The static properties must be reset once the scenes are gone, or the next round
            // would begin with the ended session.
            Assert.False(QBGameControllerBase.IsAlive);
            Assert.Null(QBGameControllerBase.GameOrNull);
            Assert.Null(QBGameControllerBase.GameSessionData);
            Assert.Equal((QBJoinState.None, false), (QBGameControllerBase.JoinState, QBGameControllerBase.IsInitialized));
        }
        Assert.Empty(run.TakeErrors());
        // A remaining event handler would keep a session in memory, with its whole world.
        UntilGone(sessions, but: 1);
    }

    /// <summary>
    /// Runs collision queries, selects a control with the keyboard, and clicks with the middle button, which is rarely used.
    /// </summary>
    void LookAround()
    {
        // Begins 5 above the player and points down. With a length of 20, it finds ground as far
        // as 15 below.
        var ray = new Ray(QBGameControllerBase.LocalPlayer.PlayAvatar!.WorldPosition + 5 * Vector3.UnitY, -Vector3.UnitY);
        Assert.NotEmpty(CollisionDetection.QBHitAll(ray, 20, null, -1));
        Assert.NotEmpty(CollisionDetection.QBElipsoidCastAll(ray, new Vector3(0.5f), 20, null, -1));
        Input.CursorLocked = false;
        Input.FeedPointer(new(Screen.Width / 2, Screen.Height / 2));
        run.Frames(1);
        Assert.True(Interface.IsPointerOver);
        // Pressing and releasing take a frame each, because both within one frame might not be
        // noticed as a key press.
        Input.FeedKey(Key.Tab, true);
        run.Frames(1);
        Input.FeedKey(Key.Tab, false);
        run.Frames(1);
        Assert.NotNull(Interface.Selected);
        Input.FeedKey(Key.MouseMiddle, true);
        run.Frames(1);
        Input.FeedKey(Key.MouseMiddle, false);
        run.Frames(1);
    }

    [Fact]
    public void Quit_CalledTwice_RunsOnceAndNotifiesService()
    {
        using var service = new SessionService(run.Server);
        run.StartWith(service.Redirect(run.Server.CreateSessionPackage(new())));
        run.UntilPlaying();
        var (first, second) = (new Farewell(), new Farewell());
        QBGameControllerBase.ApplicationQuit(first);
        QBGameControllerBase.ApplicationQuit(second);
        run.Until(() => Loop.Quitting);
        // Only the first call counts: its callback runs once, the second one's never, and the
        // service is told once.
        Assert.Equal((1, 0, 1), (first.Said, second.Said, service.Count("leave")));
    }

    [Fact]
    public void Window_Closed_NotifiesSessionService()
    {
        using var service = new SessionService(run.Server);
        run.StartWith(service.Redirect(run.Server.CreateSessionPackage(new())));
        run.UntilPlaying();
        Loop.Quit();
        // No frames run after Loop.Quit, so the message must have reached the service before that
        // call returns.
        Assert.Equal(1, service.Count("leave"));
    }

    [Theory]
    [InlineData(QBGameMode.Play)]
    [InlineData(QBGameMode.Edit)]
    public void Window_ClosedWhileJoining_CausesNoErrors(QBGameMode mode)
    {
        run.Start(mode: mode);
        // Waits for the moment when the first objects have arrived but play hasn't begun. The next
        // assertion makes sure that it wasn't missed.
        run.Until(() => QBGameControllerBase.WOCMOrNull is { Count: > 0 });
        Assert.NotEqual(QBJoinState.Playing, QBGameControllerBase.JoinState);
        Loop.Quit();
        run.Frames(5);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>The start scene is loaded again when a session ends, and leads into the next one.</summary>
    [Fact]
    public void Session_NextOneStarts_ReleasesEarlierSessions()
    {
        var sessions = new List<WeakReference>();
        foreach (string player in (string[])["One", "Two", "Three", "Four"])
        {
            // Nothing calls Leave here, so each join has to end the session before it.
            run.Join(player);
            Assert.Equal(player, QBGameControllerBase.LocalPlayer.Name);
            sessions.Add(new(QBGameControllerBase.Game));
            // Until the world is visible.
            run.Until(() => !Camera.IsScreenCovered);
        }
        Assert.Empty(run.TakeErrors());
        // The current session, and perhaps the previous one.
        UntilGone(sessions, but: 2);
        // The current session is still in use. If it were dead too, the references would prove
        // nothing.
        Assert.Contains(sessions, session => session.IsAlive);
    }

    /// <summary>Pending work may keep the last ones in memory for a while.</summary>
    void UntilGone(List<WeakReference> sessions, int but) => run.Until(() =>
    {
        // A weak reference only dies when its object is collected, so this collects before each
        // count. It is repeated between frames until at most the allowed number is left.
        GC.Collect();
        return sessions.Count(session => session.IsAlive) <= but;
    });

    /// <summary>Neither its settings nor its event handlers.</summary>
    [Fact]
    public void Session_NextOneStarts_KeepsNoState()
    {
        int heard = 0;
        run.Join();
        var atFirst = Look();
        // A request from the same friend is announced once per session. The second call is
        // therefore false, and it is true again after the next join.
        Assert.True(IsFriendRequestAnnounced());
        Assert.False(IsFriendRequestAnnounced());
        (QBInputWrapper.MouseSensitivityModifier, GameSetupOptions.IsReviveEnabled, FpsCounter.StartedPlaying) = (3, false, true);
        SubscriberRewardDataManager.SetBaseXPBonus(60);
        GamePassesProjectEarningsManager.UpdateProjectEarningReport(new());
        GamePassesHighScoreUpdateManager.OnHighScoreUpdate += _ => heard++;
        SayChatBubbleVisibilityManager.OnSayChatIndicatorVisibilityChange += (_, _) => heard++;
        // Makes sure that the changes above are visible to Look. Otherwise the comparison after
        // the next join would pass without any reset.
        Assert.NotEqual(atFirst, Look());

        run.Join();
        Assert.Equal(atFirst, Look());
        // Raises both events in the new session. The handlers added in the first one must be gone,
        // so heard stays 0.
        GamePassesHighScoreUpdateManager.UpdateHigscore(new());
        SayChatBubbleVisibilityManager.Notify(1, isVisible: true);
        Assert.Equal(0, heard);
        Assert.True(IsFriendRequestAnnounced());

        static (float, bool, bool, int, ProjectEarningsReport?) Look() =>
            (QBInputWrapper.MouseSensitivityModifier, GameSetupOptions.IsReviveEnabled, FpsCounter.StartedPlaying,
                SubscriberRewardDataManager.GetBaseXpAmount(), GamePassesProjectEarningsManager.ProjectEarningReport);

        static bool IsFriendRequestAnnounced()
        {
            // Makes the sender a pending friend first, then passes an empty notification. If it is
            // to be announced, the controller fills in the friend's ID, which is what the result
            // tells.
            QBGameControllerBase.Game.Friends.AddFriend(7, 77, QBGameControllerBase.LocalPlayer.ProfileID, FriendStatus.Pending);
            var request = new ParameterTable();
            NotificationController.ReceivedFriendsRequest(request);
            return request.ContainsKey(NotificationKey.FriendId);
        }
    }

    [Fact]
    public void Screens_ReloadedDuringGame_WorkAgain()
    {
        run.Join();
        run.Frames(5);
        var (before, session) = (QBGameControllerBase.PlayModeUI, QBGameControllerBase.Game);
        before!.InLobbyState = false;
        // The first scene stays loaded, as the session must survive. The list is copied because
        // unloading and loading change it during the loop.
        foreach (var screens in Scenes.Loaded.Skip(1).ToArray())
        {
            Scenes.Unload(screens);
            Scenes.LoadAdditive(screens.Name);
        }
        run.Frames(5);
        Assert.NotSame(before, QBGameControllerBase.PlayModeUI);
        // The old screen had left the lobby state, so this shows that the new one began afresh.
        Assert.True(QBGameControllerBase.PlayModeUI!.InLobbyState);
        Assert.Same(session, QBGameControllerBase.Game);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Start_IncompleteSessionPackage_EndsGameWithReason()
    {
        // Without the final "=".
        run.StartWith("pavuro", "pavuroPackage:aHR0cDovL2E");
        run.Until(() => Loop.Quitting);
        Assert.Contains("No launcher string!", Assert.Single(run.TakeErrors()));
        Assert.StartsWith("Your start command isn't complete.", QBGameControllerBase.DisconnectMessage?.Reason);
        // The message is static and would otherwise still be there for the next test.
        QBGameControllerBase.DisconnectMessage = null;
    }

    [Fact]
    public void Start_SessionPackageNotReady_WaitsForIt()
    {
        var arguments = new TaskCompletionSource<string[]>();
        run.StartWith(arguments.Task);
        // These frames run while the arguments are still missing, and must neither fail nor end
        // the game.
        run.Frames(5);
        arguments.SetResult([run.Server.CreateSessionPackage(new())]);
        run.UntilPlaying();
        run.Leave();

        // When the arguments can't be had at all, the game must end with a message for the player,
        // but without logging an error.
        run.StartWith(Task.FromException<string[]>(new InvalidOperationException("No server")));
        run.Until(() => Loop.Quitting);
        Assert.NotNull(QBGameControllerBase.DisconnectMessage);
        QBGameControllerBase.DisconnectMessage = null;
        Assert.Empty(run.TakeErrors());
    }

    sealed class Farewell : QuitBaseCallback
    {
        public int Said { get; private set; }

        public void OnQuit() => Said++;
    }
}
