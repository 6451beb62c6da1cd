/*
 * Numbers rewards and their reasons from 1, leaving the default 0 unnamed.
 */
namespace Pavuro.Model;

public enum RewardType
{
    XPReward = 1,
    TestReward = 2,
    GoldReward = 3,
}

public enum RewardReason : byte
{
    Time = 1,
}
