/*
 * Lets a simulated player, Eve, send generated messages to a server that checks for cheats, while
 * the real client plays in the same world, and checks that this client logs no errors and stays in
 * the game. Each visit joins anew and passes its number to the generator; each round sends one
 * batch and gives the client two frames to react.
 */
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Session;

/// <summary>Whatever a client sends, others in the same world only see the effects of permitted actions.</summary>
public sealed class NonsenseTest : IDisposable
{
    RunningGame run = null!;

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData(QBGameMode.Play)]
    [InlineData(QBGameMode.Edit)]
    public void Client_OtherSendsInvalidMessages_KeepsPlaying(QBGameMode mode)
    {
        run = new(options => (options.SampleWorld, options.SkipsCheatChecks) = (Showroom.Create, false));
        run.Join("One", mode);
        for (int visit = 0; visit < Nonsense.Visits; visit++)
        {
            using var eve = SimulatedClient.Join(run.Server, "Eve", mode);
            eve.KeepsEvents = false;
            var nonsense = new Nonsense(eve, visit, QBGameControllerBase.LocalPlayer.ActorNr, QBGameControllerBase.LocalPlayer.WoId);
            for (int round = 0; round < Nonsense.Rounds; round++)
            {
                // Two of three visits send messages that fit: 0 and 1 do, 2 doesn't, 3 does again.
                if (visit % 3 < 2)
                    nonsense.SendWhatFits();
                else
                    nonsense.SendWhatDoesNotFit();
                run.Frames(2);
            }
        }
        run.Settle();
        run.Frames(30);
        Assert.Empty(run.TakeErrors().Distinct());
        Assert.Equal(QBJoinState.Playing, QBGameControllerBase.JoinState);
    }
}
