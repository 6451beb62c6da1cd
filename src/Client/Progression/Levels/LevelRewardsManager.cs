namespace Pavuro.Client.Progression;

/// <summary>The gold that levels bring and the player has not seen yet.</summary>
public sealed class LevelRewardsManager
{
    readonly SortedDictionary<int, int> unseenLevelRewards = [];

    public event Action? OnRewardsReturned;

    /// <summary>By level.</summary>
    public IReadOnlyDictionary<int, int> RewardsToShow => unseenLevelRewards;

    /// <summary>The next level that brings gold, and how much; nothing before the server has sent it.</summary>
    public (int Level, int Gold) NextReward { get; private set; }

    /// <summary>Gold that the player has taken so far: it was in his account before, but only then he sees it come.</summary>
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

    /// <summary>They are being shown.</summary>
    public void ClearRewards() => unseenLevelRewards.Clear();
}
