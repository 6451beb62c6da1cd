using System.Diagnostics;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>The cost of the lobby while something is animated.</summary>
public sealed class LobbyBenchmark : IBenchmark
{
    const int Frames = 100;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        // Crystals fly, the progress bar fills, and the player's badge is animated. Measures the game's own work in a frame, up to the
        // render data of the interface.
        new("lobby.progress_frame_ms", "ms", () =>
        {
            JoinedGame.World = TestArenas.All["pitch-tiers"];
            JoinedGame.Join();
            while (!LevelingManager.IsInitialized || Scenes.FindFirst<UIStack>() is not { StackReady: true })
                JoinedGame.Frame();
            for (int i = 0; i < 60; i++)
                JoinedGame.Frame();
            return () =>
            {
                Progress(0);
                JoinedGame.Frame();
                // Close to the first tier, and whole levels.
                Progress(9);
                var player = QBGameControllerBase.LocalPlayer;
                player.AddXp(player.XPProgressData!.XP == 0 ? 90 : 0, XPRewardType.TierUnlockedReward, 90, 0);
                double milliseconds = 0;
                for (int i = 0; i < Frames; i++)
                {
                    long start = Stopwatch.GetTimestamp();
                    Loop.Frame(0.016f);
                    InterfacePainter.Build();
                    milliseconds += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                }
                return milliseconds / Frames;
            };
        }),
    ];

    static void Progress(int crystals)
    {
        var now = GamePassesManager.PlayerPlanetData!;
        now.ProgressionGamePoints = now.HighScoreGamePoints = crystals;
        GamePassesManager.UpdatePlayerPlanetData(now);
    }
}
