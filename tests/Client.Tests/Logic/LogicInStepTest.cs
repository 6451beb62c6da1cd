/*
 * Checks that a client which joins late computes the same logic as the server while another client
 * keeps editing the world. Workshop builds linked machines, a simulated client sends the edits,
 * and the late game connects through a proxy that loses and delays packets. Handlers of Computed
 * record a digest per time stamp on both sides, and the stamps found on both are compared at the
 * end.
 */
using System.Collections.Concurrent;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Foundation;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Logic;

/// <summary>The server and all clients must compute the same logic.</summary>
public sealed class LogicInStepTest : IDisposable
{
    /// <summary>
    /// The order matters: Workshop links neighbours in this order and sets data on entries 0 and 3,
    /// and the test finds machines by entry 0.
    /// </summary>
    static readonly WorldObjectType[] machine =
        [WorldObjectType.PulseBox, WorldObjectType.TimeTrigger, WorldObjectType.ToggleBox, WorldObjectType.CountingCube,
            WorldObjectType.RandomBox, WorldObjectType.PointLight];

    readonly RunningGame run = new(options => options.SampleWorld = Workshop);
    /// <summary>
    /// Digests by logic time stamp. If a stamp is computed again, the later digest replaces the
    /// earlier one.
    /// </summary>
    readonly ConcurrentDictionary<int, string> here = [], onServer = [];

    public void Dispose() => run.Dispose();

    /// <summary>
    /// Joins late over a bad connection while others continue building. The logic state must equal the server's in every frame.
    /// </summary>
    [Fact]
    public void Logic_JoinedLateOverBadConnection_EqualsServerInEveryFrame()
    {
        using var earlier = SimulatedClient.Join(run.Server, "Earlier", QBGameMode.Edit);
        var machines = earlier.World.WorldObjects.Values.Where(part => part.WorldObjectType == machine[0]).ToArray();
        earlier.Until(() => earlier.LogicTime >= 2300);

        using var service = new SessionService(run.Server);
        using var proxy = new LossyUdpProxy(int.Parse(run.Server.GameAddress.Split(':')[1]), loss: 0.05, shortest: 10, longest: 120);
        service.Change = session => session["serverIP"] = proxy.Address;
        run.StartWith(service.Redirect(run.Server.CreateSessionPackage(new() { Player = "Late", Mode = QBGameMode.Edit })));
        run.Until(() =>
        {
            earlier.Peer.Service();
            return QBGameControllerBase.JoinState == QBJoinState.Playing;
        });
        var logic = QBGameControllerBase.Game.LogicObjectManager;
        logic.Computed += () => here[logic.TimeStamp] = logic.GetDigest();
        run.AskServer(world =>
        {
            world.Logic!.Computed += () => onServer[world.Logic.TimeStamp] = world.Logic.GetDigest();
            return 0;
        });

        // Copies, settings, links and resets while the logic is running.
        var random = new Random(1);
        // Edits are sent whenever 300 units of logic time have passed, until 6000 have passed
        // since the start: about 20 batches at most.
        int last = logic.TimeStamp, first = last;
        run.Until(() =>
        {
            earlier.Peer.Service();
            if (logic.TimeStamp - last < 300)
                return logic.TimeStamp > first + 6000;
            last = logic.TimeStamp;
            int one = machines[random.Next(machines.Length)].Id, other = machines[random.Next(machines.Length)].Id;
            // Offsets from a pulse box reach the other parts of its machine. Sources use 0 to 4
            // and targets 1 to 5, so links may also lead backwards.
            earlier.Send(new AddLink(one + random.Next(5), other + random.Next(1, 6)));
            earlier.Send(new UpdateWorldObjectDataPartial(one, new() { { "intervalOn", 0.1f + random.Next(5) / 10f } }));
            earlier.Send(new ResetLogicChunk(other));
            earlier.Send(new CloneWorldObjectTree(earlier.World.WorldObjects[one].GroupId, 0, ToRootGroup: true, AsPreview: false));
            earlier.Send(new RemoveLink(random.Next(1, 20)));
            return false;
        });
        // The handlers were added at different moments, so only stamps known to both sides can be
        // compared. Sorting shows the earliest difference first.
        var frames = here.Keys.Intersect(onServer.Keys).Order().ToArray();
        Assert.True(frames.Length > 40, $"{frames.Length} frames");
        Assert.Equal(frames.Select(frame => (frame, onServer[frame])), frames.Select(frame => (frame, here[frame])));
        // Logic that stood still would be equal too, so the digests must also vary.
        Assert.True(frames.Select(frame => here[frame]).Distinct().Count() > 20);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Machines that never stop.</summary>
    static Server.World Workshop()
    {
        var world = SmallIsland.Create();
        for (int i = 0; i < 8; i++)
        {
            int group = world.Create(WorldObjectType.Group, world.Root.Id, new(i, 10, 0)).Id;
            int[] parts = Array.ConvertAll(machine, type => world.Create(type, group, default).Id);
            world.Find(parts[0])!.Data!["intervalOff"] = 0.1f + i / 10f;
            world.Find(parts[3])!.Data!["startingValue"] = 1 + i % 3;
            for (int part = 1; part < parts.Length; part++)
                world.AddLink(parts[part - 1], parts[part]);
            // With consecutive ids, a machine has the group g and the parts g + 1 to g + 6. The
            // source g + 1 - 6 is then the TimeTrigger of the previous machine, whose group is g -
            // 7.
            if (i > 0)
                world.AddLink(parts[0] - parts.Length, parts[^1]);
        }
        return world;
    }
}
