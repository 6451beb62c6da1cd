/*
 * Times the engine's frames while a copy of the last theme template is active, and returns the
 * mean of 1000.
 */
using System.Diagnostics;
using Pavuro.Content;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Bench;

/// <summary>The cost of a day cycle per frame, before rendering.</summary>
public sealed class SkyBenchmark : IBenchmark
{
    const int Frames = 1000;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        new("sky.frame_ms", "ms", () =>
        {
            var theme = ThemeTemplates.Create().Last().Object.Copy().Get<Client.Themes.Theme>()!;
            theme.Begin(new DataDictionary());
            theme.IsActive = true;
            return () =>
            {
                long start = Stopwatch.GetTimestamp();
                // One run covers 1000 × 0.02 = 20 seconds of game time, and nothing is reset
                // before the next run.
                for (int i = 0; i < Frames; i++)
                    Loop.Frame(0.02f);
                return Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
            };
        }),
    ];
}
