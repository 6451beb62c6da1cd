/*
 * Measures the processor time of a separate server process while 50 fighters play against each
 * other. Battle connects them one after the other in its constructor, and Play then gives them
 * turns for a while and relates the server's processor time to the time passed. The work of the
 * fighters stays out of the result because they run in this process.
 */
using System.Diagnostics;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>The server's cost of a battle.</summary>
public sealed class RoundBenchmark : IBenchmark
{
    const int Players = 50;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        // Percentage of one core while the players run, shoot and die in the arena.
        new("server.round_50_players_cpu_percent", "%", () =>
        {
            var battle = new Battle();
            // The result of these 15 seconds is dropped, so that measuring starts in the middle of
            // a fight.
            battle.Play(TimeSpan.FromSeconds(15));
            return () => battle.Play(TimeSpan.FromSeconds(1));
        }),
    ];

    /// <summary>A server process, with its players in this process.</summary>
    sealed class Battle
    {
        readonly ServerProcess server = new(server => server.Worlds.Create(new() { Name = "battle" }, Fighter.CreateArena()));
        readonly List<Fighter> fighters = [];

        public Battle()
        {
            for (int i = 0; i < Players; i++)
            {
                var walker = new Walker(server.OpenSession(new() { World = "battle" }));
                fighters.Add(new(walker, i));
                // Those who joined earlier also get their turns while the new player waits, so
                // their sessions don't stand still.
                for (; !walker.IsPlaying; Thread.Sleep(1))
                    fighters.ForEach(fighter => fighter.Walker.Turn(isReporting: false));
                walker.Send(new SetTeam(i % 2 == 0 ? QBTeam.Blue : QBTeam.Red));
            }
        }

        public double Play(TimeSpan time)
        {
            var before = server.ProcessorTime;
            long start = Stopwatch.GetTimestamp();
            for (; Stopwatch.GetElapsedTime(start) < time; Thread.Sleep(5))
            {
                double now = Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
                fighters.ForEach(fighter => fighter.Turn(now, fighters));
            }
            // Half a second of processor time within one second gives 50, and several busy cores
            // can exceed 100. The elapsed time is read again, because the last turn and sleep
            // overrun the requested time.
            return 100 * ((server.ProcessorTime - before) / Stopwatch.GetElapsedTime(start));
        }
    }
}
