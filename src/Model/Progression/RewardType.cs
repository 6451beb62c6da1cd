namespace Pavuro.Model;

/// <summary>What a reward consists of.</summary>
public enum RewardType
{
    XPReward = 1,
    TestReward = 2,
    GoldReward = 3,
}
