namespace Pavuro.Spare;

/// <summary>How rare a reward is.</summary>
public enum RewardRarity : byte
{
    Common = 0,
    UnCommon = 1,
    Rare = 2,
    Epic = 3,
    Legendary = 4,
}
