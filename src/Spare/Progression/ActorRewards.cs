/*
 * Prizes share a type and a rarity through the interface, while the amount exists only on the
 * concrete records, so code that needs it must match on the record type.
 */
namespace Pavuro.Spare;

/// <summary>The prize of a spin.</summary>
public interface IActorRewardClient
{
    RewardType RewardType { get; }

    RewardRarity RewardRarity { get; }
}

public sealed record ActorGoldRewardClient(RewardType RewardType, RewardRarity RewardRarity, int GoldAmount) : IActorRewardClient
{
    public override string ToString() => $"RewardType {RewardType}. RewardRarity {RewardRarity}. goldAmount {GoldAmount}.";
}

public sealed record ActorXPRewardClient(RewardType RewardType, RewardRarity RewardRarity, int XPAmount) : IActorRewardClient
{
    public override string ToString() => $"RewardType {RewardType}. RewardRarity {RewardRarity}. xpAmount {XPAmount}.";
}

/// <summary>A sample reward for testing.</summary>
public sealed record ActorTestRewardClient(RewardType RewardType, RewardRarity RewardRarity, int XPAmount) : IActorRewardClient
{
    /// <summary>
    /// Same text as ActorXPRewardClient for equal values; record equality still tells them apart,
    /// as it compares the type too.
    /// </summary>
    public override string ToString() => $"RewardType {RewardType}. RewardRarity {RewardRarity}. xpAmount {XPAmount}.";
}
