/*
 * Checks when idle players are warned and kicked, and what spares them. BeAway sets the idle time
 * of the game's monitor directly and runs a frame, so no test waits for real minutes. The effects
 * are read from the chat log, the join state and the disconnect message. In play the warning comes
 * after 3 minutes and the kick after 5; builders have 15 and 30.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Flow;

public sealed class IdleTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    /// <summary>
    /// Counts "Idle. You will be kicked in 15 min." but not "Kicked. Idle for 5 min.", which begins
    /// differently.
    /// </summary>
    static int Warnings => QBGameControllerBase.ChatLog.Lines.Count(line => line.Text.StartsWith("Idle", StringComparison.Ordinal));

    [Fact]
    public void Player_Idle_IsWarnedAndThenKicked()
    {
        run.Join();
        BeAway(2.9);
        Assert.Equal(0, Warnings);
        BeAway(3.1);
        // The time stays above the limit for three more frames, which must not repeat the warning.
        run.Frames(3);
        Assert.Equal(1, Warnings);

        // Input counts in the lobby, even if it doesn't control the avatar.
        Action[] signs = [() => Input.FeedKey(Key.T, true), () => Input.FeedKey(Key.T, false), () => Input.FeedText("a"),
            () => Input.FeedWheel(new(0, -1)), () => Input.FeedMotion(new(-1, 0))];
        foreach (var sign in signs)
        {
            // 4.9 minutes are 294 seconds, just short of the kick. The sign must bring them down
            // to 60 or less.
            BeAway(4.9);
            sign();
            run.Frames(1);
            Assert.InRange(QBGameControllerBase.GetModule<FlowModule>().AwayMonitor!.IdleSeconds, 0, 60);
        }

        BeAway(5.1);
        Assert.Equal("Kicked. Idle for 5 min.", QBGameControllerBase.ChatLog.Lines.Last().Text);
        run.Until(() => QBGameControllerBase.DisconnectMessage is not null);
        Assert.Contains("away", QBGameControllerBase.DisconnectMessage!.Reason);
        // The message is static and would otherwise still be set in the next test.
        QBGameControllerBase.DisconnectMessage = null;
    }

    /// <summary>Players who take a break from a game on their own computer would lose everything that they have found.</summary>
    [Fact]
    public void Player_IdleAloneOnOwnServer_StaysUntilOthersNeedThePlace()
    {
        run.Join();
        int players = 1;
        CloseApp.CountPlayers = () => players;
        try
        {
            BeAway(60);
            // The hour alone must not count against the player once somebody else joins, so
            // neither a warning nor a kick may follow.
            players = 2;
            run.Frames(3);
            Assert.Equal((QBJoinState.Playing, 0), (QBGameControllerBase.JoinState, Warnings));
            // Only the 3.1 minutes since the other player came are counted, which is just enough
            // for a warning.
            BeAway(63.1);
            Assert.Equal(1, Warnings);

            // The visitor of an exhibition.
            players = 1;
            run.Join(player: null);
            BeAway(3.1);
            Assert.Equal(1, Warnings);
        }
        finally
        {
            CloseApp.CountPlayers = null;
        }
    }

    [Theory]
    [InlineData(QBGameMode.Edit)]
    [InlineData(QBGameMode.CharacterEditor)]
    public void Builder_Idle_HasMoreTime(QBGameMode mode)
    {
        run.Join(mode: mode);
        BeAway(14.9);
        Assert.Equal(0, Warnings);
        BeAway(15.1);
        Assert.Equal("Idle. You will be kicked in 15 min.", QBGameControllerBase.ChatLog.Lines.Last().Text);
        BeAway(30.1);
        Assert.Equal("Kicked. Idle for 30 min.", QBGameControllerBase.ChatLog.Lines.Last().Text);
    }

    /// <summary>Otherwise players who return from a break don't know why nobody else is there.</summary>
    [Fact]
    public void Player_IdleWhileWorldIsPublished_IsNotifiedAfterwards()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        // Less than the 3 minutes before a warning, but long enough for the notice to be held
        // back.
        BeAway(2);
        run.AskRoom(static room =>
        {
            room.Players[0].Send(new WorldRepublished());
            return true;
        });
        run.Settle();
        run.Frames(20);
        Assert.False(IsNotified());
        // The first sign of the player's return brings up the notice.
        Input.FeedMotion(new(-1, 0));
        run.Until(IsNotified);

        static bool IsNotified() => Scenes.FindFirst<ModalNotification>() is { } notice && notice.Text.Value.Contains("new version");
    }

    void BeAway(double minutes)
    {
        // Sets the total instead of adding to it: BeAway(5.1) after BeAway(4.9) means 5.1 minutes,
        // not 10. A game must have been joined before.
        QBGameControllerBase.GetModule<FlowModule>().AwayMonitor!.IdleSeconds = minutes * 60;
        run.Frames(1);
    }
}
