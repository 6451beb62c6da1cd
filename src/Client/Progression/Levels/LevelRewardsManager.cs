namespace Pavuro.Client.Progression;

/// <summary>The gold rewards for levels that the player hasn't seen yet.</summary>
public sealed class LevelRewardsManager
{
    readonly SortedDictionary<int, int> unseenLevelRewards = [];

    public event Action? OnRewardsReturned;

    /// <summary>The gold by level.</summary>
    public IReadOnlyDictionary<int, int> RewardsToShow => unseenLevelRewards;

    /// <summary>The next level with a gold reward, and its amount. 0 until the server has sent it.</summary>
    public (int Level, int Gold) NextReward { get; private set; }

    /// <summary>
    /// The total gold that the player has collected on the reward screen. It was already in their account, but is only shown there from
    /// that moment.
    /// </summary>
    public int TakenGold { get; private set; }

    public void Take(int gold) => TakenGold += gold;

    public void AddClaimedLevelRewards(IReadOnlyDictionary<int, int> levelRewards)
    {
        foreach (var (level, gold) in levelRewards)
            unseenLevelRewards.TryAdd(level, gold);
        OnRewardsReturned?.Invoke();
    }

    public void SetNextLevelReward(int level, int gold)
    {
        Log.Info($"Next level reward: Level {level}, Gold {gold}");
        NextReward = (level, gold);
    }

    /// <summary>Call this when the rewards are being shown.</summary>
    public void ClearRewards() => unseenLevelRewards.Clear();
}
