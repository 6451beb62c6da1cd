/*
 * Builds benchmark cases whose setup joins a game and whose returned delegate performs one
 * measured run. The two build cases feed the same serialized world to Build, which pumps frames
 * until the world reports its root, then removes everything it added. The moving case registers
 * groups owned by another player and sends their transforms through a separate manager under a
 * hand-driven clock. Runs throw instead of returning a figure when objects are missing, nothing
 * moved, or the measured update allocated memory.
 */
using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Bench;

/// <summary>Large worlds: the time for joining one, and the cost of other players' moving objects per frame.</summary>
public sealed class WorldBenchmark : IBenchmark
{
    /// <summary>
    /// GroupSize counts the group itself, so each group has nine children. With the root, the world
    /// ends up at 1 + 2000 * 10 = 20,001 objects, just over ObjectCount.
    /// </summary>
    const int ObjectCount = 20_000, GroupSize = 10, PrototypeCount = 50, MovingCount = 500;

    /// <summary>Far above the ids in the world that the client has joined.</summary>
    const int FirstId = 10_000_000, SomebodyElse = 1000;

    /// <summary>
    /// The outer delegate is the unmeasured setup, and the delegate that it returns is one run. The
    /// snapshot is written once in the setup and reused by each run, so serializing it costs no
    /// measured time.
    /// </summary>
    public IEnumerable<BenchmarkCase> Cases =>
    [
        new("world.build_20k_objects_ms", "ms", () =>
        {
            JoinedGame.Join();
            byte[] snapshot = WriteWorld();
            return () => Build(snapshot, out _);
        }),
        new("world.longest_build_frame_ms", "ms", () =>
        {
            JoinedGame.Join();
            byte[] snapshot = WriteWorld();
            return () =>
            {
                Build(snapshot, out double longest);
                return longest;
            };
        }),
        new("world.replicate_500_moving_ms", "ms", () =>
        {
            JoinedGame.Join();
            return PrepareMoving();
        }),
    ];

    /// <summary>
    /// Returns the total time until the root is known, and gives the longest single step through
    /// longestFrame. It needs a joined game, and leaves the world without the added root and
    /// prototypes.
    /// </summary>
    static double Build(byte[] snapshot, out double longestFrame)
    {
        var world = QBGameControllerBase.Game.World;
        QBWorldObjectClient? root = null;
        // Subscribed before the query data goes in, so that the event can't be missed even if it
        // is raised during that call.
        world.InitializedGameQueryData += OnBuilt;
        long start = Stopwatch.GetTimestamp();
        world.CreateGameWorldFromQueryData(new BytePacker(snapshot), 0);
        // The call that takes in the data counts as a frame too, because it blocks the thread just
        // as long.
        longestFrame = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        // Building continues inside the frames, so the loop ends only when OnBuilt has stored the
        // root.
        while (root is null)
        {
            long frame = Stopwatch.GetTimestamp();
            Loop.Frame(0.016f);
            longestFrame = Math.Max(longestFrame, Stopwatch.GetElapsedTime(frame).TotalMilliseconds);
        }
        // Taken before the check and the cleanup, which therefore don't count.
        double milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        world.InitializedGameQueryData -= OnBuilt;
        if (world.WorldObjectClientManager.Count < ObjectCount)
            throw new InvalidOperationException($"Only {world.WorldObjectClientManager.Count} objects were built.");
        // The next run builds the same ids again, so the objects and prototypes of this one have
        // to go first. The extra frame lets the loop run once after the removal, outside the
        // measured time.
        world.OnUnregisterWorldObject(root.Id);
        for (int i = 0; i < PrototypeCount; i++)
            world.WorldInventory.RemovePrototype(FirstId + i);
        Loop.Frame(0.016f);
        return milliseconds;

        void OnBuilt(object? sender, InitializedGameQueryDataEventArgs built) => root = built.RootWO;
    }

    /// <summary>Groups of objects, like those that builders make.</summary>
    static byte[] WriteWorld()
    {
        WorldObjectType[] kinds = [WorldObjectType.CubeModel, WorldObjectType.ToggleBox, WorldObjectType.CubeModel,
            WorldObjectType.PointLight, WorldObjectType.PressurePlate];
        // The root's id is fixed here, before the root exists. It holds because Add numbers
        // objects from FirstId and the root is the first one added.
        var package = new PavuroDataPackage { RootIdWo = FirstId };
        for (int i = 0; i < PrototypeCount; i++)
            package.Prototypes.Add(FirstId + i, Model(FirstId + i, height: 3 + i % 5));
        // No object has the id -1, so the root is the only one that Add attaches to no parent.
        Add(WorldObjectType.Group, -1, default);
        while (package.WorldObjects.Count < ObjectCount)
        {
            int number = package.WorldObjects.Count;
            // The number grows by ten per group: 1, 11, 21 and so on. Group 1 stands at z = 1 and
            // its children at z = 2 to 10, directly before the next group at 11. After each
            // thousand objects a new row starts 8 further along x, so number 2011 lands at (16, 0,
            // 11).
            int group = Add(WorldObjectType.Group, FirstId, new(number / 1000 * 8, 0, number % 1000));
            for (int i = 1; i < GroupSize; i++)
                Add(kinds[(number + i) % kinds.Length], group, new(0, 0, i));
        }
        var stream = PavuroDataHandlerWrapper.GetBytePackerFromPavuroDataPackage(PavuroDataHandlerWrapper.Version, package,
            writeRuntimeData: true)!;
        stream.Write(0);
        return stream.ToArray();

        // Adds one object and returns its id, which is FirstId plus the count before adding. A
        // parent must be added before its children, because it is looked up here to enter the
        // child in its Members. Cube models take prototypes in turn: the object with offset 52
        // uses prototype FirstId + 2.
        int Add(WorldObjectType type, int group, Vector3 position)
        {
            var wo = new WorldObjectNode
            {
                Id = FirstId + package.WorldObjects.Count, GroupId = group, WorldObjectType = type, Position = position,
                Rotation = Quaternion.Identity,
                Scale = Vector3.One, Data = type == WorldObjectType.CubeModel
                    ? new() { ["protoTypeID"] = FirstId + package.WorldObjects.Count % PrototypeCount }
                    : [],
                RunTimeData = ObjectKinds.Of(type).GetRuntimeVariables(),
            };
            package.WorldObjects.Add(wo.Id, wo);
            (package.WorldObjects.GetValueOrDefault(group) as WorldObjectNode)?.Members.Add(wo);
            return wo.Id;
        }
    }

    /// <summary>A tower with a pointed roof.</summary>
    static QBPrototype Model(int id, int height)
    {
        var cubes = new Dictionary<IntVector, byte[]>();
        // Layers up to y = height are full, 5 by 5 cubes. The last one, y = height + 1, loses a
        // cube at both ends of x but keeps its depth. A height of 3 gives 4 * 25 + 15 = 115 cubes.
        for (int y = 0; y < height + 2; y++)
            for (int x = Math.Max(0, y - height); x < 5 - Math.Max(0, y - height); x++)
                for (int z = 0; z < 5; z++)
                    CubeDataPacker.AddCube(new(x, y, z), new CubeCell((byte)(1 + y)), cubes);
        return new() { ID = id, Scale = 1, Data = new() { [QBPrototype.CubesKey] = cubes } };
    }

    /// <summary>Each object moves in a circle. One run is one frame of interpolation.</summary>
    static Func<double> PrepareMoving()
    {
        // Two seconds after joining, the game collects garbage in the background. The runtime then discards the rest of this thread's
        // allocation buffer, and counts it as allocated.
        for (int frame = 0; frame < 300; frame++)
            JoinedGame.Frame();
        GC.Collect();

        var game = QBGameControllerBase.Game;
        var registry = game.WorldObjectClientManager;
        int root = registry.RootGroup.Id;
        for (int i = 0; i < MovingCount; i++)
            registry.AddWorldObject(new Dictionary<byte, object?>
            {
                [(byte)WorldObjectDataParameters.Id] = FirstId + i, [(byte)WorldObjectDataParameters.GroudId] = root,
                [(byte)WorldObjectDataParameters.ItemId] = 0, [(byte)WorldObjectDataParameters.WorldObjectType] = WorldObjectType.Group,
                [(byte)WorldObjectDataParameters.OwnerActorNumber] = SomebodyElse,
                [(byte)WorldObjectDataParameters.Position] = Vector3.Zero, [(byte)WorldObjectDataParameters.Rotation] = Quaternion.Identity,
                [(byte)WorldObjectDataParameters.Scale] = Vector3.One, [(byte)WorldObjectDataParameters.Data] = new DataDictionary(),
            }, game.World.WorldInventory);

        // Not the session's own manager, which has already moved everything at the end of the frame.
        var transforms = new TransformNetworkManager();
        // Both variables are captured by the returned delegate, so the clock runs on from one run
        // to the next and never jumps back.
        int time = QBNetworkGame.ServerTimeInMilliSeconds, sent = time;
        // From here on the server time advances only when a run adds to it, 16 ms per frame,
        // matching the 0.016 s passed to the loop.
        ServerTime.Clock = () => time;
        return () =>
        {
            const int Frames = 200;
            var before = PlaceOfLast();
            double milliseconds = 0;
            long allocated = 0;
            for (int frame = 0; frame < Frames; frame++)
            {
                time += 16;
                Loop.Frame(0.016f);
                // New targets arrive only once per broadcast interval, and the frames between them
                // have to interpolate.
                if (time - sent >= TransformNetworkManager.BroadcastInterval)
                {
                    sent = time;
                    for (int i = 0; i < MovingCount; i++)
                    {
                        // One radian per second on a circle of radius 8. Adding i spreads the
                        // objects around it.
                        var (sin, cos) = MathF.SinCos(i + time / 1000f);
                        transforms.AddTransformPackage(FirstId + i,
                            new(new(8 * sin, 0, 8 * cos), Quaternion.CreateFromYawPitchRoll(i + time / 1000f, 0, 0),
                            time, TransformPackageType.Interpolate));
                    }
                }
                // Only the update lies between the two readings. The loop's frame and the adding
                // of packages may allocate without failing the run.
                long allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
                long start = Stopwatch.GetTimestamp();
                transforms.Update(game);
                milliseconds += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                allocated += GC.GetAllocatedBytesForCurrentThread() - allocatedBefore;
            }
            // Guards against a fast result from an update that did nothing. The last object stands
            // for all of them.
            if (PlaceOfLast() == before)
                throw new InvalidOperationException("The objects didn't move.");
            return allocated == 0 ? milliseconds / Frames : throw new InvalidOperationException($"{allocated} bytes were allocated.");
        };

        Vector3 PlaceOfLast() => registry.GetWorldObjectClient(FirstId + MovingCount - 1)!.Position;
    }
}
