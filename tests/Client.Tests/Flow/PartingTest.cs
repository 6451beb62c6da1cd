/*
 * Ends one game by a connection error and another by a kick, and checks that the parting screen
 * offers a return only after the first. IsOffered causes the end, waits for the parting words,
 * leaves and loads the screen.
 */
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Flow;

public class PartingTest
{
    [Fact]
    public void Who_was_sent_away_is_offered_no_way_back()
    {
        using var run = new RunningGame();
        run.Join();
        Assert.True(IsOffered(() => QBGameControllerBase.ApplicationQuit(new QuitConnectionError())));
        run.Join();
        Assert.False(IsOffered(() => run.AskRoom(room =>
        {
            room.Get<ModerationArea>().Remove(room.Players[0], new(RemovalCause.Kicked, "Rude", 0));
            return true;
        })));

        bool IsOffered(Action end)
        {
            end();
            run.Until(() => QBGameControllerBase.PartingWords is not null);
            run.Leave();
            Scenes.Load(PartingScreen.Scene);
            run.Frames(2);
            var screen = Scenes.FindFirst<PartingScreen>()!;
            // Quitting must be possible after both endings.
            Assert.True(screen.QuitButton.IsActive);
            return screen.ReturnButton.IsActive;
        }
    }
}
