/*
 * Passes a reset on to the managers for badges, leveling, rewards and passes; RewardTracker has a
 * second step in PostReset.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Experience, levels, passes and rewards.</summary>
public sealed class ProgressionArea : GameArea
{
    public override void Reset()
    {
        BadgeManager.Reset();
        LevelingManager.Destroy();
        RewardTracker.Reset();
        GamePassesManager.Reset();
    }

    public override void PostReset() => RewardTracker.PostResetCleanup();
}
