/*
 * Times a LogicObjectManager directly, without sessions or a connection. Workshop and Storm build
 * the worlds, and Run starts the logic of one and lets it settle. A case then steps it with
 * Frames, rebuilds it from a snapshot with Join, or adds and removes one link. World and manager
 * are prepared once per case and shared by its runs, so a run must leave as many objects and links
 * as it found.
 */
using System.Diagnostics;
using System.Numerics;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>The cost of large logic machines: each frame on the server and all clients, and the state that late joiners receive.</summary>
public sealed class LogicBenchmark : IBenchmark
{
    const int Objects = 5000, ChainLength = 10;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        new("logic.frame_5k_ms", "ms", () =>
        {
            var logic = Run(Workshop(Objects, switching: 10));
            return () => Frames(logic);
        }),
        // Everything that can be linked, with as many links as possible, all switching on and off.
        new("logic.frame_storm_ms", "ms", () =>
        {
            var logic = Run(Storm(links: 100_000));
            return () => Frames(logic);
        }),
        BenchmarkCase.Milliseconds("logic.join_5k_ms", () =>
        {
            var world = Workshop(Objects, switching: 10);
            var logic = Run(world);
            return () => Join(world, logic);
        }),
        // A builder adds a link to a world that already has this many.
        BenchmarkCase.Milliseconds("logic.link_among_100k_ms", () =>
        {
            var world = Storm(links: 100_000);
            var logic = Run(world);
            return () =>
            {
                var link = world.AddLink(world.Objects.First(part => part.WorldObjectType == WorldObjectType.PulseBox).Id,
                    world.Objects.Last().Id);
                logic.OnLinkAdded(link);
                logic.Update();
                // The link is taken out again and the logic updated once more, so the next run
                // starts with the same number of links. The measured time therefore covers both
                // the addition and the removal.
                world.Remove(link);
                logic.Update();
            };
        }),
    ];

    /// <summary>
    /// A failure in the logic is thrown, so a broken machine ends the benchmark instead of yielding
    /// a number. The 50 updates keep the work of the start out of the measurement.
    /// </summary>
    static LogicObjectManager Run(World world)
    {
        var logic = new LogicObjectManager(0, (failure, message) => throw new InvalidOperationException(message, failure));
        world.StartLogic(logic);
        for (int i = 0; i < 50; i++)
            logic.Update();
        return logic;
    }

    /// <summary>
    /// Returns the mean time of one update. All 100 updates together must allocate fewer than 1,000
    /// bytes on this thread, so logic that allocates in each frame fails here instead of just
    /// looking slower.
    /// </summary>
    static double Frames(LogicObjectManager logic)
    {
        const int Frames = 100;
        long allocated = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
        for (int i = 0; i < Frames; i++)
            logic.Update();
        double milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        return allocated < 1000 ? milliseconds : throw new InvalidOperationException($"{allocated} bytes were allocated.");
    }

    static void Join(World world, LogicObjectManager logic)
    {
        var package = PavuroDataPackage.Read(new BytePacker(world.WriteSnapshot()), readRuntimeData: true);
        // Starts at the time stamp of the running logic, not at 0 as in Run, because the snapshot
        // was taken at that moment.
        var joined = new LogicObjectManager(logic.TimeStamp, (failure, message) => throw new InvalidOperationException(message, failure));
        // The package holds links apart from objects, so each link is attached to both of its ends
        // before the manager receives the objects.
        foreach (var link in package.Links.Values)
        {
            package.WorldObjects[link.OutputWOID].AddOutputLink(link);
            package.WorldObjects[link.InputWOID].AddInputLink(link);
        }
        foreach (var worldObject in package.WorldObjects.Values)
            joined.Add(worldObject);
        joined.Update();
        if (joined.Count != logic.Count)
            throw new InvalidDataException($"Received {joined.Count} of {logic.Count} objects.");
    }

    /// <summary>Chains of gates behind pulses. One in <paramref name="switching"/> is active, the others are blocked.</summary>
    static World Workshop(int objects, int switching)
    {
        WorldObjectType[] gates = [WorldObjectType.Negate, WorldObjectType.And];
        var world = new World();
        // With 5,000 objects and a switching of 10 there are 500 chains, 50 behind a pulse box and
        // 450 behind a battery. Objects that don't fill a whole chain are left out by the
        // division.
        for (int chain = 0; chain < objects / ChainLength; chain++)
        {
            var pulse = Create(world, chain % switching == 0 ? WorldObjectType.PulseBox : WorldObjectType.Battery);
            pulse.Data!["intervalOn"] = pulse.Data["intervalOff"] = 0.1f;
            var last = pulse;
            for (int i = 1; i < ChainLength; i++)
            {
                // Between the source and the light are eight gates, alternating from And at 1 to
                // Negate at 8.
                var next = Create(world, i == ChainLength - 1 ? WorldObjectType.PointLight : gates[i % gates.Length]);
                world.AddLink(last.Id, next.Id);
                last = next;
            }
        }
        return world;
    }

    static World Storm(int links)
    {
        const int Rows = 10;
        // Each row links all its objects to all of the row before, which takes width² links. For
        // 100,000 links the width is √10,000 = 100, so 100 pulse boxes and 1,000 Negate objects.
        // Rounding down can give fewer links than requested.
        int width = (int)Math.Sqrt((double)links / Rows);
        var world = new World();
        WorldObjectNode[] last = [.. Enumerable.Range(0, width).Select(_ => Create(world, WorldObjectType.PulseBox))];
        foreach (var pulse in last)
            pulse.Data!["intervalOn"] = pulse.Data["intervalOff"] = 0.1f;
        for (int row = 0; row < Rows; row++)
        {
            WorldObjectNode[] next = [.. Enumerable.Range(0, width).Select(_ => Create(world, WorldObjectType.Negate))];
            foreach (var from in last)
                foreach (var to in next)
                    world.AddLink(from.Id, to.Id);
            last = next;
        }
        return world;
    }

    static WorldObjectNode Create(World world, WorldObjectType type) => world.Create(type, world.Root.Id, Vector3.Zero);
}
