using System.Diagnostics;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Bench;

/// <summary>What the lobby costs while something moves in it.</summary>
public sealed class LobbyBenchmark : IBenchmark
{
    const int Frames = 100;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        // Crystals fly, the bar fills and the player's head goes along: a frame's own work, up to what is to be drawn of the interface.
        new("lobby.progress_frame_ms", "ms", () =>
        {
            JoinedGame.World = Pitches.All["pitch-tiers"];
            JoinedGame.Join();
            while (!LevelingManager.IsInitialized || Scenes.FindFirst<UIStack>() is not { StackReady: true })
                JoinedGame.Frame();
            for (int i = 0; i < 60; i++)
                JoinedGame.Frame();
            return () =>
            {
                Progress(0);
                JoinedGame.Frame();
                // Nearly the first tier, and whole levels.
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
