/*
 * Finds the frame time that NPCs add, as the difference between frames with and without them in
 * the same joined game. Each run joins a new world from Haunted, takes MedianFrame, unregisters
 * the NPCs and takes it again. As a run uses up its NPCs, the case is cold: nothing is prepared,
 * and no warm-up runs come first.
 */
using System.Diagnostics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>The cost of NPCs and sentry guns per frame, on their patrols around a player who looks elsewhere.</summary>
public sealed class NpcBenchmark : IBenchmark
{
    const int Count = 200, Frames = 400;
    const float Distance = 60, Between = 4;

    /// <summary>
    /// AdvancedGhost is listed twice, so of 200 NPCs 100 are of this kind and 50 of each other.
    /// </summary>
    static readonly ObjectKind[] kinds =
        [ObjectKinds.Of(WorldObjectType.AdvancedGhost), ObjectKinds.Of(WorldObjectType.Ghost), ObjectKinds.Of(BlueprintType.SentryGun),
            ObjectKinds.Of(WorldObjectType.AdvancedGhost)];

    public IEnumerable<BenchmarkCase> Cases =>
    [
        new("npcs.200_ms", "ms", () => () =>
        {
            JoinedGame.World = Haunted;
            JoinedGame.Join();
            var registry = QBGameControllerBase.WOCM;
            var all = registry.RootGroup.Children.Where(wo => kinds.Contains(wo.Kind)).ToArray();
            if (all.Length != Count)
                throw new InvalidOperationException($"Only {all.Length} NPCs were created.");
            var place = all[0].GetTargetPosition();
            double with = MedianFrame();
            // NPCs that stand still would make the result look cheap, so the first one must have
            // changed its place.
            if (all[0].GetTargetPosition() == place)
                throw new InvalidOperationException("The NPCs didn't move.");
            foreach (var wo in all)
                QBGameControllerBase.Game.World.OnUnregisterWorldObject(wo.Id);
            return with - MedianFrame();
        }) { IsCold = true },
    ];

    static double MedianFrame()
    {
        var milliseconds = new double[Frames];
        // The 100 frames with a negative index run untimed, so that joining or removing objects
        // doesn't affect the median. The sleep is also outside the timed part.
        for (int i = -Frames / 4; i < Frames; i++)
        {
            long start = Stopwatch.GetTimestamp();
            Loop.Frame(0.016f);
            if (i >= 0)
                milliseconds[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            Thread.Sleep(2);
        }
        Array.Sort(milliseconds);
        return milliseconds[Frames / 2];
    }

    /// <summary>The NPCs form a half circle behind the player.</summary>
    static World Haunted()
    {
        var world = SmallIsland.Create();
        var body = new CubeModelBuilder();
        body.Fill(-6, 0, -6, 6, 1, 6, 1);
        var cubes = world.CreatePrototype(body.Cells, 0.25f);
        for (int i = 0; i < Count; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * (i % 40) / 40);
            // Five rows of 40, at 60, 68, 76, 84 and 92 from the origin. Number 60 is halfway
            // along the second row, at about (0, 30, -68).
            float away = Distance + i / 40 * 2 * Between;
            world.CreateWithParts(kinds[i % kinds.Length], world.Root.Id, new(away * cos, 30, -away * sin), _ => cubes);
        }
        return world;
    }
}
