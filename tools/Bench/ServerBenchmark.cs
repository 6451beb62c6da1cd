using System.Diagnostics;
using System.Numerics;
using System.Text;
using System.Text.Json;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Bench;

/// <summary>How many players, each of whom reports its pose five times a second to all others, one core can serve.</summary>
public sealed class ServerBenchmark : IBenchmark
{
    const int Players = 200;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        new("server.clients_at_5hz", "clients", () =>
        {
            var crowd = new Crowd(Players);
            return () =>
            {
                // Everybody hears everybody, so the work grows with the square of their number.
                double cores = crowd.Play(TimeSpan.FromSeconds(0.5));
                return Players / Math.Sqrt(cores);
            };
        }),
    ];

    /// <summary>A server in a process of its own, and its players in this one.</summary>
    sealed class Crowd
    {
        readonly Process server;
        readonly List<Walker> walkers = [];

        public Crowd(int size)
        {
            string folder = Directory.CreateTempSubdirectory("pavuro-bench-").FullName;
            server = Process.Start(new ProcessStartInfo("dotnet",
                [Path.Combine(AppContext.BaseDirectory, "pavuro-server.dll"), "--data", folder]) { RedirectStandardOutput = true })!;
            AppDomain.CurrentDomain.ProcessExit += (_, _) =>
            {
                server.Kill();
                server.WaitForExit();
                Directory.Delete(folder, true);
            };
            string line;
            do
                line = server.StandardOutput.ReadLine()!;
            while (!line.StartsWith("pavuroPackage:", StringComparison.Ordinal));
            _ = server.StandardOutput.ReadToEndAsync();
            string session = Encoding.UTF8.GetString(Convert.FromBase64String(line["pavuroPackage:".Length..]));
            for (int i = 0; i < size; i++)
            {
                var walker = new Walker(session);
                walkers.Add(walker);
                while (!walker.IsPlaying)
                    Turn();
            }
        }

        /// <summary>How many cores the server needs.</summary>
        public double Play(TimeSpan time)
        {
            foreach (var walker in walkers)
                walker.Heard = 0;
            server.Refresh();
            var before = server.TotalProcessorTime;
            long start = Stopwatch.GetTimestamp();
            int reports = 0;
            while (Stopwatch.GetElapsedTime(start) < time)
                reports += Turn();
            double cores = (server.TotalProcessorTime - before) / Stopwatch.GetElapsedTime(start);
            // The last ones are still on their way.
            while (HeardByAll < 0.8 * reports && Stopwatch.GetElapsedTime(start) < time + TimeSpan.FromSeconds(1))
                Turn(isReporting: false);
            if (HeardByAll < 0.8 * reports)
                throw new InvalidOperationException($"Of {reports} reports only {HeardByAll} came through");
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

    sealed class Walker : IPeerListener
    {
        static readonly HttpClient web = new();

        readonly NetworkPeer peer;
        readonly JsonElement session;
        readonly byte[] rotation = QuaternionCompression.ToBytes(Quaternion.Identity);
        int figure;
        long nextReport;

        public Walker(string address)
        {
            session = JsonDocument.Parse(web.GetStringAsync(address).GetAwaiter().GetResult()).RootElement;
            peer = new NetworkPeer(this);
            peer.Connect(session.GetProperty("serverIP").GetString()!, "QBGameServer");
        }

        public bool IsPlaying { get; private set; }

        public int Heard { get; set; }

        /// <summary>Whether it was time to report the pose.</summary>
        public bool Turn(bool isReporting)
        {
            peer.Service();
            long now = Environment.TickCount64;
            if (!isReporting || !IsPlaying || now < nextReport)
                return false;
            // Five times a second, also after a delay: the server passes on nothing quicker.
            nextReport = Math.Max(nextReport, now - 50) + 200;
            peer.Send(new UpdateWorldObject(figure, peer.ServerTimeInMilliSeconds, new(now % 100 * 0.1f, 1, 2), rotation,
                TransformPackageType.Interpolate), Delivery.Sequenced);
            return true;
        }

        public void DebugReturn(DebugLevel level, string message)
        {
        }

        public void OnStatusChanged(StatusCode statusCode)
        {
            if (statusCode != StatusCode.Connect)
                throw new InvalidOperationException($"A player fell out: {statusCode}");
            peer.Send(new JoinGame(session.GetProperty("planetID").GetInt32(), QBGameMode.Play, "en_US",
                session.GetProperty("token").GetString()!, "", "", BuildTarget.StandAlone, 3, "", JoinSessionFlags.None));
        }

        public void OnOperationResponse(byte operationCode, short returnCode, MessageBody parameters) => peer.Send(new Syncronize());

        public void OnEvent(byte code, MessageBody parameters)
        {
            switch ((QBEventCodes)code)
            {
                case QBEventCodes.UpdateWorldObject:
                    Heard++;
                    break;
                case QBEventCodes.SetupUserPlayMode:
                    figure = parameters.Read<PlayModeSetup>().Roles.activeSpawnRole;
                    break;
                case QBEventCodes.SetActorReady:
                    IsPlaying = true;
                    break;
            }
        }
    }
}
