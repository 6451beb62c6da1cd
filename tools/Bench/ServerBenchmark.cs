using System.Diagnostics;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>The number of players that one core can serve, and whether one world delays the others.</summary>
public sealed class ServerBenchmark : IBenchmark
{
    const int Players = 200, Worlds = 20, HeavyWorlds = 10;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        // Each player reports their pose to all others five times per second.
        new("server.clients_at_5hz", "clients", () =>
        {
            var crowd = new Crowd(Players);
            return () =>
            {
                // All players receive all poses, so the work grows with the square of their number.
                double cores = crowd.Play(TimeSpan.FromSeconds(0.5));
                return Players / Math.Sqrt(cores);
            };
        }),
        // Meanwhile, a world with 2 million cubes is loaded, changed, and sent to a second builder.
        new("server.rooms_20_worst_pause_ms", "ms", () =>
        {
            var street = new Street();
            return street.OpenHeavyWorld;
        }) { IsCold = true },
    ];

    /// <summary>Worlds with one player each, who sends one request after the other.</summary>
    sealed class Street
    {
        readonly ServerProcess server = new(Build);
        readonly List<Walker> players = [];
        int opened;

        public Street()
        {
            for (int i = 0; i < Worlds; i++)
                players.Add(Join(new() { World = $"light{i}" }));
            new Thread(() =>
            {
                for (; ; Thread.Sleep(1))
                    players.ForEach(player => player.Ask());
            }) { IsBackground = true }.Start();
        }

        /// <summary>Returns the longest response time meanwhile, in milliseconds.</summary>
        public double OpenHeavyWorld()
        {
            string world = $"heavy{opened++ % HeavyWorlds}";
            foreach (var player in players)
                player.MaxWait = 0;
            var first = Join(new() { World = world, Player = "First", Mode = QBGameMode.Edit });
            first.Send(new UpdatePrototype(1, new CubeDelta(CubeAction.Deleted, default).ToBytes()));
            var second = Join(new() { World = world, Player = "Second", Mode = QBGameMode.Edit });
            first.Leave();
            second.Leave();
            return players.Max(player => player.MaxWait);
        }

        Walker Join(SessionRequest request)
        {
            var walker = new Walker(server.OpenSession(request));
            for (; !walker.IsPlaying; Thread.Sleep(1))
                walker.Turn(isReporting: false);
            return walker;
        }

        static void Build(GameServer server)
        {
            for (int i = 0; i < Worlds; i++)
                server.Worlds.Create(new() { Name = $"light{i}" }, SmallIsland.Create());
            var random = new Random(1);
            var cells = new Dictionary<IntVector, CubeCell>();
            for (int x = 0; x < 200; x++)
                for (int y = 0; y < 50; y++)
                    for (int z = 0; z < 200; z++)
                        cells.Add(new(x, y, z), new((byte)random.Next(20)));
            var heavy = new World();
            heavy.Create(WorldObjectType.SpawnPointBlue, heavy.Root.Id, new(0, 200, 0));
            heavy.CreateModel(WorldObjectType.CubeModelPrototypeTerrain, heavy.Root.Id, default, heavy.CreatePrototype(cells, 4));
            for (int i = 0; i < HeavyWorlds; i++)
                server.Worlds.Create(new() { Name = $"heavy{i}", OpenToBuilders = true }, heavy);
        }
    }

    /// <summary>A server process, with its players in this process.</summary>
    sealed class Crowd
    {
        readonly ServerProcess server = new();
        readonly List<Walker> walkers = [];

        public Crowd(int size)
        {
            for (int i = 0; i < size; i++)
            {
                var walker = new Walker(server.OpenSession(new()));
                walkers.Add(walker);
                while (!walker.IsPlaying)
                    Turn();
            }
        }

        /// <summary>Returns the number of cores that the server needs.</summary>
        public double Play(TimeSpan time)
        {
            foreach (var walker in walkers)
                walker.Heard = 0;
            var before = server.ProcessorTime;
            long start = Stopwatch.GetTimestamp();
            int reports = 0;
            while (Stopwatch.GetElapsedTime(start) < time)
                reports += Turn();
            double cores = (server.ProcessorTime - before) / Stopwatch.GetElapsedTime(start);
            // The last messages are still on their way.
            while (HeardByAll < 0.8 * reports && Stopwatch.GetElapsedTime(start) < time + TimeSpan.FromSeconds(1))
                Turn(isReporting: false);
            if (HeardByAll < 0.8 * reports)
                throw new InvalidOperationException($"Only {HeardByAll} of {reports} poses arrived");
            return cores;
        }

        long HeardByAll => walkers.Sum(walker => (long)walker.Heard) / (walkers.Count - 1);

        int Turn(bool isReporting = true)
        {
            int reports = 0;
            Parallel.ForEach(walkers, new() { MaxDegreeOfParallelism = 2 }, walker =>
            {
                if (walker.Turn(isReporting))
                    Interlocked.Increment(ref reports);
            });
            Thread.Sleep(5);
            return reports;
        }
    }
}
