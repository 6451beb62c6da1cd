/*
 * Names the causes of XP in one byte; FirstTimeEventAnswer sends it under key 219, so both sides
 * need the same numbers.
 */
namespace Pavuro.Model;

/// <summary>The reason for an XP reward.</summary>
public enum XPRewardType : byte
{
    None = 0,
    PlayModeRepeatPlayTime = 1,
    EditModeRepeatPlayTime = 2,
    AvatarEditModeRepeatPlayTime = 3,
    SmallFirstTimeReward = 4,
    MediumFirstTimeReward = 5,
    HugeFirstTimeReward = 6,
    TierUnlockedReward = 7,
    RewardedAd = 8,
}
