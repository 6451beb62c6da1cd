namespace Pavuro.Model;

/// <summary>What a reward consists of.</summary>
public enum RewardType
{
    XPReward = 1,
    TestReward = 2,
    GoldReward = 3,
}

/// <summary>What a reward is given for.</summary>
public enum RewardReason : byte
{
    Time = 1,
}
