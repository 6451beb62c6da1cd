/*
 * Takes level and gold from the rewards manager's NextReward when Initialize runs, so the panel
 * shows the reward that is next at that moment.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shows the reward for the next level.</summary>
public sealed class NextLevelRewardNotification : Notification
{
    public required LevelRequirementPanel Badge { get; set; }

    public required Text LevelText { get; set; }

    public required Text GoldText { get; set; }

    /// <summary>
    /// The same lifetime that LevelRewardsLobbyState passes when it pushes NextLevelReward.
    /// </summary>
    public override NotificationLifetime Lifetime => NotificationLifetime.SuperHigh;

    public override float SecondsNeeded => 3;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        var (level, gold) = QBGameControllerBase.Game.LevelRewardsManager.NextReward;
        Badge.SetLevel(level);
        (LevelText.Value, GoldText.Value) = (TM.GetTextWithValues("Level {0} Unlocks", level), $"{gold}!");
    }
}
