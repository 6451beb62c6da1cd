/*
 * Puts the server under strain and checks that answered changes survive, that other players stay
 * connected and are served quickly, and that limits on messages and data take effect. One test
 * runs the server as a separate process and kills it; the others use a TestServer with simulated
 * clients, often a quiet one that observes a troublesome one. Where response times matter, Waits
 * compares the quiet client with a client on a second server. AnyValue and keys supply the
 * contents of the random operations.
 */
using System.Diagnostics;
using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server.Tests;

public class EnduranceTest
{
    /// <summary>
    /// A random operation draws on all of these, whatever its code. AnyValue chooses the value by
    /// key, and a key without a case there gets a whole number.
    /// </summary>
    static readonly byte[] keys =
    [
        18, 19, 20, 22, 23, 24, 25, 26, 27, 28, 29, 30, 31, 32, 33, 35, 36, 39, 47, 49, 56, 57, 58, 63, 70, 72, 74, 75, 76, 77, 78, 79, 83,
        84, 89, 101, 115, 127, 157, 191, 245,
    ];

    /// <summary>
    /// Each round starts a server on the folder that the killed one left behind. If the world has n
    /// spawn points at first, the second round must find n + 20 and the third n + 40, including the
    /// last copy that was answered.
    /// </summary>
    [Fact]
    public void Server_Killed_KeepsEverythingThatWasAnswered()
    {
        string folder = Directory.CreateTempSubdirectory("pavuro-").FullName;
        int copies = 0, last = 0, own = 0;
        for (int i = 0; i < 3; i++)
        {
            using var server = Process.Start(new ProcessStartInfo("dotnet",
                [Path.Combine(AppContext.BaseDirectory, "pavuro-server.dll"), "--data", folder, "--player", "Ann", "--mode", "edit"])
            {
                RedirectStandardOutput = true,
            })!;
            try
            {
                string line;
                // Skips other output until the line that the client is created from. ReadLine
                // returns null when the output ends, so a server that stops early fails the test
                // instead of keeping it in this loop.
                do
                    line = server.StandardOutput.ReadLine() ?? throw new InvalidOperationException("The server ended");
                while (!line.StartsWith("pavuroPackage:", StringComparison.Ordinal));
                using var builder = new SimulatedClient(line);
                builder.Until(() => builder.IsPlaying);
                int[] spawnPoints = [.. builder.World.WorldObjects.Values
                    .Where(part => part.WorldObjectType == WorldObjectType.SpawnPointBlue).Select(part => part.Id)];
                own = i == 0 ? spawnPoints.Length : own;
                Assert.Equal(own + copies, spawnPoints.Length);
                Assert.True(last == 0 || spawnPoints.Contains(last));
                // Each answer is read before the next copy is requested, so all 20 are confirmed
                // when the server is killed.
                for (int j = 0; j < 20; j++, copies++)
                    last = builder.Copy(spawnPoints[0]).Read<WorldObjectAnswer>().Object;
            }
            finally
            {
                // Kill gives the process no chance to save on its way out. It must have ended
                // before the next round uses the folder or the folder is deleted.
                server.Kill();
                server.WaitForExit();
            }
        }
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Server_RandomOperations_OthersAreNotDisturbed()
    {
        using var server = new TestServer();
        using var quiet = SimulatedClient.Join(server.Server, "Ann", QBGameMode.Edit);
        // The fixed seed repeats the same operations and values in each run.
        var random = new Random(5);
        SimulatedClient? vandal = null;
        using var waits = new Waits(quiet);
        for (int i = 0; i < 6000; i++)
        {
            // Some of these operations end the connection.
            if (vandal is not { Peer.IsConnected: true })
            {
                // Null on the first pass, when Eve has not joined yet.
                vandal?.Dispose();
                vandal = SimulatedClient.Join(server.Server, "Eve", QBGameMode.Edit);
                vandal.KeepsEvents = false;
            }
            // Each key is left out one time in 60, so with 41 keys about half of the operations
            // have all of them. One value in 100 is a string, whatever the key.
            var parameters = new ParameterTable();
            foreach (byte key in keys)
                if (random.Next(60) > 0)
                    parameters.Add(key, random.Next(100) == 0 ? "nonsense" : AnyValue(key, random));
            // A third of the codes come from the whole byte range, the rest from 0 to 69.
            vandal.Peer.SendOperation((byte)random.Next(random.Next(3) == 0 ? 256 : 70), parameters);
            vandal.Peer.Service();
            if (i % 100 == 0)
                waits.Measure();
        }
        waits.AssertQuick();
        // Eve's earlier connections may have ended too, so the wait below must match the actor of
        // this one.
        int actor = vandal!.Actor;
        vandal.Dispose();
        quiet.Await<PlayerLeft>(gone => gone.Actor == actor);

        Assert.Equal([StatusCode.Connect], quiet.Statuses);
        // Whatever was accepted, the world is intact: now, and when it is read from disk.
        using var late = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        // One client joins before the restart and one after it, so equal ids mean that the
        // reloaded world has neither lost nor gained objects.
        server.Restart();
        using var later = SimulatedClient.Join(server.Server, "Bob", QBGameMode.Edit);
        Assert.Equal(Stored(late), Stored(later));
        // The random data contains protoTypeID with arbitrary numbers. A whole number may remain
        // in the world only if that prototype exists.
        Assert.All(later.World.WorldObjects.Values, part =>
            Assert.True(part.Data!.GetValueOrDefault("protoTypeID") is not int cubes || later.World.Prototypes.ContainsKey(cubes)));

        // Avatars come and go with their players, so they are left out with everything grouped
        // under them. IsAvatar climbs from group to group until it meets an avatar or an id that
        // isn't in the world.
        static IEnumerable<int> Stored(SimulatedClient client)
        {
            var world = client.World.WorldObjects;
            return world.Values.Where(part => !IsAvatar(part)).Select(part => part.Id).Order();

            bool IsAvatar(QBWorldObject part) => part.WorldObjectType is WorldObjectType.BuildModeAvatar or WorldObjectType.PlayModeAvatar
                || world.TryGetValue(part.GroupId, out var group) && IsAvatar(group);
        }
    }

    [Fact]
    public void Client_SendsTooManyMessages_IsDisconnected()
    {
        using var server = new TestServer();
        using var quiet = SimulatedClient.Join(server.Server);
        using var flooding = SimulatedClient.Join(server.Server);
        quiet.Await<ActorReady>(ready => ready.Actor == flooding.Actor);

        // Few of the 1200 unreliable messages are passed on: at most one in 100 ms, by the client's clock or by the server's.
        using var waits = new Waits(quiet);
        for (int i = 0; i < 30; i++)
        {
            // Thirty steps of 100 ms make 3 seconds, which allows about 30 reports; the accepted
            // 10 to 60 leave room for timing.
            server.Clock.Pass(100);
            Flood(40, TransformPackageType.Interpolate);
            flooding.Settle();
        }
        Assert.Equal([StatusCode.Connect], flooding.Statuses);
        quiet.Settle();
        Assert.InRange(quiet.Received<WorldObjectUpdated>().Count(report => report.Object == flooding.AvatarId), 10, 60);

        // The clock isn't moved on between these batches. The loop ends as soon as a second status
        // arrives.
        while (flooding.Statuses.Count == 1)
            Flood(200, TransformPackageType.Stop);
        Assert.Equal([StatusCode.Connect, StatusCode.DisconnectByServerLogic, StatusCode.Disconnect], flooding.Statuses);
        quiet.Await<PlayerLeft>();
        waits.AssertQuick();

        void Flood(int count, TransformPackageType type)
        {
            for (int i = 0; i < count && flooding.Peer.IsConnected; i++)
                flooding.ReportPose(Vector3.One, type);
            flooding.Peer.Service();
            waits.Measure();
        }
    }

    [Fact]
    public void Client_SendsTooMuchData_IsThrottled()
    {
        using var server = new TestServer();
        using var quiet = SimulatedClient.Join(server.Server);
        using var loud = SimulatedClient.Join(server.Server);
        // At four bytes a number the array holds 1,800 bytes, so 1000 messages carry about 1.8
        // million, far more than the burst.
        var story = new DataDictionary { { "a", Enumerable.Range(0, 450).ToArray() } };
        var watch = Stopwatch.StartNew();
        for (int i = 0; i < 1000; i++)
            loud.Send(new UpdateWorldObjectRunTimeData(loud.AvatarId, new() { { "modifiers", story } }));
        // A burst of ten seconds.
        const int Saved = 300_000;
        int heard = 0;
        quiet.Until(() => (heard = quiet.Events.Sum(news => news.Parameters.Length)) > 1.1 * Saved);
        // After the burst, 30 bytes may follow per millisecond: after 5 seconds the limit is
        // 330,000 + 150,000 = 480,000. The wait above ends only beyond 330,000, so data must keep
        // flowing once the burst is used up.
        Assert.InRange(heard, 0, 1.1 * Saved + 30 * watch.Elapsed.TotalMilliseconds);
        Assert.Equal([StatusCode.Connect], loud.Statuses);
    }

    [Fact]
    public void Player_DiskWasSlow_IsNotThrottled()
    {
        int stall = 0;
        // Exchange takes the delay and leaves 0, so only one write sleeps.
        using var server = new TestServer(options => options.Writing = () => Thread.Sleep(Interlocked.Exchange(ref stall, 0)));
        using var ann = SimulatedClient.Join(server.Server, "Ann");
        // Set after Ann has joined, so that a write caused by joining doesn't use up the delay.
        stall = 4000;
        ann.Ask(new SetFirstTimeEvent(FirstTimeEvent.PM_LobbyState));
        var watch = Stopwatch.StartNew();
        ann.Settle();
        // The stall of 4 seconds may still be running when the watch starts, so the limit lies one
        // second above it.
        Assert.InRange(watch.Elapsed.TotalSeconds, 0, 5);
    }

    /// <summary>Compares response times on a server with problems and on one without, because the machine may be busy.</summary>
    sealed class Waits : IDisposable
    {
        readonly TestServer calm = new();
        readonly SimulatedClient troubled, undisturbed;
        readonly List<double> waits = [], usual = [];

        /// <summary>
        /// Field initializers run first, so calm exists when the second client joins it. The
        /// troubled client belongs to the caller, and Dispose leaves it alone.
        /// </summary>
        public Waits(SimulatedClient troubled) => (this.troubled, undisturbed) = (troubled, SimulatedClient.Join(calm.Server));

        /// <summary>
        /// Both are timed right after each other, so that a busy machine slows both. If the usual
        /// median is 2 ms, AssertQuick accepts up to 100 + 5 * 2 = 110 ms.
        /// </summary>
        public void Measure()
        {
            waits.Add(Ask(troubled));
            usual.Add(Ask(undisturbed));
        }

        /// <summary>The median, because the slowest response may be caused by the machine.</summary>
        public void AssertQuick() => Assert.InRange(Middle(waits), 0, 100 + 5 * Middle(usual));

        public void Dispose()
        {
            undisturbed.Dispose();
            calm.Dispose();
        }

        static double Ask(SimulatedClient player)
        {
            long asked = Stopwatch.GetTimestamp();
            player.Ask(new UpdateGold());
            return Stopwatch.GetElapsedTime(asked).TotalMilliseconds;
        }

        /// <summary>
        /// An even count gives the upper of the two middle values: index 30 of 60 sorted times.
        /// Measure must have run at least once, because ElementAt throws on an empty list.
        /// </summary>
        static double Middle(List<double> times) => times.Order().ElementAt(times.Count / 2);
    }

    // Mostly suitable values for the key, and mostly objects that exist.
    static object AnyValue(byte key, Random random)
    {
        switch (key)
        {
            // One dictionary in four has a protoTypeID from 0 to 19, which gives the final check
            // on prototypes something to find.
            case 18 or 19 or 70:
                return new DataDictionary
                {
                    { "Speed", random.Next(2) == 0 ? 1f : 2 }, { "health", Number() },
                    { random.Next(4) == 0 ? "protoTypeID" : "b", random.Next(20) },
                    { "a", new DataDictionary { { "b", "" } } },
                };
            case 83:
                return new ParameterTable { { 0, Bytes() } };
            case 72:
                return new[] { random.Next(60), random.Next(60) };
            case 49:
                return random.Next(2) == 0 ? Bytes() : new byte[] { 2, 0, (byte)random.Next(4), 0, 0, 0, 0, 7, (byte)random.Next(70) };
            case 157 or 245:
                return key == 245 && random.Next(2) == 0 ? new ParameterTable { { 1, 1f }, { 2, (byte)random.Next(70) } } : Bytes();
            // These keys also fall into the wider range below, so this case must come first. In 99
            // of 100 draws key 30 gets 1 and the others get 0.
            case >= 27 and <= 30:
                return random.Next(100) == 0 ? Number() : key == 30 ? 1f : 0f;
            case >= 24 and <= 34 or >= 74 and <= 79:
                return Number();
            case 36 or 115:
                return (byte)random.Next(4);
            case 39 or 63 or 84 or 101 or 127:
                return random.Next(2) == 0;
            default:
                // Usually from -1 to 79, and one time in 20 any non-negative number.
                return random.Next(20) == 0 ? random.Next() : random.Next(-1, 80);
        }

        // About one number in 30 is NaN and nearly as many are float.MaxValue; the rest lie from 0
        // to below 20.
        float Number() => random.Next(30) == 0 ? float.NaN : random.Next(30) == 0 ? float.MaxValue : random.NextSingle() * 20;

        byte[] Bytes()
        {
            // Half of the draws give 3 bytes, the others 0 to 11, so empty arrays occur too.
            byte[] bytes = new byte[random.Next(2) == 0 ? 3 : random.Next(12)];
            random.NextBytes(bytes);
            return bytes;
        }
    }
}
