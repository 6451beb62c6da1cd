using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using System.Text;
using Pavuro.Model;
using Pavuro.Network;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>
/// The effects of modified clients on others: the response time for other players when somebody has created as many of the most expensive
/// objects as allowed, and the server's memory for clients that send requests but never read the responses.
/// </summary>
public sealed class LimitsBenchmark : IBenchmark
{
    const int MaxObjects = 49_000;

    /// <summary>The numbers of HTTP clients and of players.</summary>
    const int Askers = 500, Players = 480;

    static readonly Vector3 far = new(300, 10, 0);

    public IEnumerable<BenchmarkCase> Cases =>
    [
        Wait("limits.first_step_among_platforms_ms", world =>
        {
            var model = Cube(world);
            while (world.ObjectCount < MaxObjects)
            {
                var lift = world.CreateWithParts(ObjectKinds.Of(BlueprintType.MovingPlatformGroup), world.Root.Id, default, _ => model);
                for (int stop = 0; stop < 300; stop++)
                    world.Create(WorldObjectType.MovingPlatformNode, lift.Id, Vector3.Transform(new(99_000, 0, 0),
                        Quaternion.CreateFromAxisAngle(Vector3.UnitY, world.ObjectCount)));
            }
            return 0;
        }, QBGameMode.Play, static (_, walker) => walker.Jump(walker.Position + Vector3.UnitX)),
        Wait("limits.jump_to_teleporters_ms", static world =>
        {
            while (world.ObjectCount < MaxObjects)
                world.CreateWithParts(ObjectKinds.Of(BlueprintType.Teleporter), world.Root.Id, far, _ =>
                    throw new InvalidOperationException());
            return 0;
        }, QBGameMode.Play, static (_, walker) => walker.Jump(far)),
        Wait("limits.remove_starts_ms", static world => Pile(world, group => world.Create(WorldObjectType.SpawnPointRed, group, far)),
            QBGameMode.Edit, static (group, walker) => walker.Send(new UnregisterWorldObject(group))),
        Wait("limits.remove_toggled_models_ms", static world =>
        {
            var (model, toggle) = (Cube(world), world.Create(WorldObjectType.ModelToggle, world.Root.Id, default));
            int pile = Pile(world, group => world.CreateModel(WorldObjectType.CubeModel, group, far, model));
            foreach (var thing in world.Find(pile)!.Members.AsEnumerable().Reverse())
                world.AddObjectLink(toggle.Id, thing.Id);
            return pile;
        }, QBGameMode.Edit, static (group, walker) => walker.Send(new UnregisterWorldObject(group))),
        Wait("limits.group_all_ms", static world => Pile(world, group => world.Create(WorldObjectType.Battery, group, far)),
            QBGameMode.Edit,
            static (group, walker) =>
                walker.Send(new TransferWorldObjectsToGroup(1, [.. Enumerable.Range(group + 1, MaxObjects - group - 1).Reverse()]))),
        new("limits.memory_of_unread_mb", "MB", static () => static () => MeetDeafCrowd().Megabytes) { IsCold = true },
        new("limits.wait_beside_unread_ms", "ms", static () => static () => MeetDeafCrowd().LongestWait) { IsCold = true },
    ];

    /// <summary>Measures how long a player waits for a response while another one does something in the same world.</summary>
    /// <param name="build">Returns the id of the object that the other player acts on.</param>
    static BenchmarkCase Wait(string name, Func<World, int> build, QBGameMode mode, Action<int, Walker> deed) => new(name, "ms", () => () =>
    {
        int subject = 0;
        using var server = new ServerProcess(server =>
        {
            var world = SmallIsland.Create();
            subject = build(world);
            server.Worlds.Create(new() { Name = "full", OpenToBuilders = true }, world);
        });
        var (other, vandal) = (Join("Ann"), Join("Eve"));
        deed(subject, vandal);
        vandal.Turn(isReporting: false);
        bool isLast = false;
        for (long start = Stopwatch.GetTimestamp(); !isLast || other.IsWaiting; Thread.Sleep(1))
        {
            isLast = Stopwatch.GetElapsedTime(start).TotalSeconds > 2;
            other.Ask(isLast);
            vandal.Turn(isReporting: false);
        }
        return other.MaxWait;

        Walker Join(string player)
        {
            var walker = new Walker(server.OpenSession(new() { World = "full", Player = player, Mode = mode }));
            for (; !walker.IsPlaying; Thread.Sleep(1))
                walker.Turn(isReporting: false);
            return walker;
        }
    }) { IsCold = true };

    static int Pile(World world, Action<int> add)
    {
        int group = world.Create(WorldObjectType.Group, world.Root.Id, default).Id;
        while (world.ObjectCount < MaxObjects)
            add(group);
        return group;
    }

    static Prototype Cube(World world) => world.CreatePrototype(new Dictionary<IntVector, CubeCell> { { default, new(4) } }, 0.5f);

    /// <summary>Some clients request a large image, others a world with two million cubes. None of them reads the response.</summary>
    static (double Megabytes, double LongestWait) MeetDeafCrowd()
    {
        const string Heavy = "heavy";
        const double Seconds = 20, Enough = 2000;
        using var server = new ServerProcess(static server =>
        {
            var ann = server.Profiles.FindOrCreate("Ann").Value;
            server.Get<AvatarStore>().SavePicture(server.Get<AvatarStore>().OwnedBy(ann)[0].Value.Id, new byte[3_900_000]);
            server.Worlds.Create(new() { Name = Heavy }, FullOfCubes());
        });
        var honest = new Walker(server.OpenSession(new()));
        for (; !honest.IsPlaying; Thread.Sleep(1))
            honest.Turn(isReporting: false);
        var web = new Uri(server.OpenSession(new()));
        var askers = new List<Socket>();
        var players = new List<(Walker Walker, LossyUdpProxy Road)>();
        double megabytes = 0;
        for (long start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < Seconds && megabytes < Enough;
            Thread.Sleep(1))
        {
            if (askers.Count < Askers)
                askers.Add(Ask(web, askers.Count));
            if (players.Count < Players && players.Count < Stopwatch.GetElapsedTime(start).TotalSeconds / Seconds * 2 * Players)
                players.Add(Come(server.OpenSession(new() { World = Heavy })));
            foreach (var (walker, proxy) in players)
            {
                walker.Turn(isReporting: false);
                if (walker.Actor > 0)
                    proxy.MaxPacketSize = 100;
            }
            honest.Ask();
            megabytes = Math.Max(megabytes, server.Megabytes);
        }
        askers.ForEach(asker => asker.Dispose());
        return (megabytes, honest.MaxWait);
    }

    static World FullOfCubes()
    {
        const int Cubes = 1_900_000;
        var random = new Random(1);
        var rows = new BytePacker();
        rows.Write(Cubes);
        for (int cube = 0; cube < Cubes; cube++)
            CubeDataPacker.WriteRow(rows, new(new(cube % 200, cube / 200 % 100, cube / 20_000), 1, new((byte)random.Next(20))));
        var world = SmallIsland.Create();
        world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, default, world.AddPrototype(new(1, 1, 0, rows.ToArray())));
        return world;
    }

    static (Walker, LossyUdpProxy) Come(string session)
    {
        LossyUdpProxy proxy = null!;
        var walker = new Walker(session, game =>
        {
            proxy = new(IPEndPoint.Parse(game).Port, 0, 0, 1);
            return proxy.Address;
        });
        return (walker, proxy);
    }

    /// <summary>Connects from one of several addresses, because the number of connections per address is limited.</summary>
    static Socket Ask(Uri web, int number)
    {
        const int OfAddress = 150;
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = 4096 };
        socket.Bind(new IPEndPoint(new IPAddress([127, 0, 0, (byte)(2 + number / OfAddress)]), 0));
        socket.Connect(IPAddress.Loopback, web.Port);
        socket.Send(Encoding.ASCII.GetBytes($"GET /profile/1/picture.png HTTP/1.1\r\nHost: {web.Authority}\r\n\r\n"));
        return socket;
    }
}
