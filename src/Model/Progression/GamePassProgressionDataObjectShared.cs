using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>The tier rewards that the owner of a game has set.</summary>
public sealed class GamePassProgressionDataObjectShared
{
    /// <summary>
    /// Names of the setting with the rewards, of the setting that enables crystals, and of the runtime value with the limits.
    /// </summary>
    public const string Key = "gamePassProgressionDataObject", EnabledKey = "gamePassProgressionEnabled",
        ValidationKey = "gamePassProgressionDataObjectValidation";

    [JsonPropertyName("xpTierRewards")]
    public XPTierRewards XpTierRewards { get; set; } = new();

    public override string ToString() => $"{XpTierRewards}";
}

/// <summary>The XP reward of each tier.</summary>
public sealed class XPTierRewards
{
    [JsonPropertyName("xpTierRewards")]
    public Dictionary<GamePassTier, int> XpTierRewards { get; set; } =
        new() { [GamePassTier.Tier1] = 50, [GamePassTier.Tier2] = 100, [GamePassTier.Tier3] = 200 };

    public override string ToString() =>
        $"Tier XP rewards\n{string.Concat(XpTierRewards.Select(reward => $"   {reward.Key}. {reward.Value}.\n"))}";
}

/// <summary>Limits for the rewards that an owner can set.</summary>
public sealed class GamePassProgressionDataObjectSharedValidator
{
    public GamePassProgressionDataObjectSharedValidator() { }

    public GamePassProgressionDataObjectSharedValidator(IReadOnlyDictionary<GamePassTier, RangeValidator<int>> ranges,
        IReadOnlyDictionary<GamePassTier, bool> isRemovalAllowed) =>
        XpTiersRewardsValidator = new(ranges, isRemovalAllowed);

    public XPTiersRewardsValidator XpTiersRewardsValidator { get; set; } = new();

    /// <summary>Returns the same settings.</summary>
    /// <param name="fixIfInValid">Changes invalid values to the nearest limit.</param>
    /// <exception cref="ArgumentException">A value is invalid and shouldn't be changed.</exception>
    public GamePassProgressionDataObjectShared Validate(GamePassProgressionDataObjectShared settings, bool fixIfInValid)
    {
        XpTiersRewardsValidator.Validate(settings.XpTierRewards.XpTierRewards, fixIfInValid);
        return settings;
    }

    public override string ToString() => $"{XpTiersRewardsValidator}";
}

public sealed class XPTiersRewardsValidator
{
    public XPTiersRewardsValidator() { }

    public XPTiersRewardsValidator(IReadOnlyDictionary<GamePassTier, RangeValidator<int>> ranges,
        IReadOnlyDictionary<GamePassTier, bool> isRemovalAllowed) =>
        XpTierRewardsValidators = ranges.ToDictionary(range => range.Key,
            range => new XPTierRewardValidator(isRemovalAllowed[range.Key], range.Value));

    [JsonPropertyName("xpTierRewardsValidators")]
    public Dictionary<GamePassTier, XPTierRewardValidator> XpTierRewardsValidators { get; set; } = [];

    /// <inheritdoc cref="GamePassProgressionDataObjectSharedValidator.Validate"/>
    public void Validate(Dictionary<GamePassTier, int> rewards, bool fixIfInValid)
    {
        if (rewards.Count != XpTierRewardsValidators.Count)
            throw new ArgumentException("rewards count not matching");
        foreach (var (tier, validator) in XpTierRewardsValidators)
            rewards[tier] = validator.Validate(rewards[tier], fixIfInValid);
    }

    public override string ToString() => string.Concat(XpTierRewardsValidators.Select(tier => $"{tier.Key}. {tier.Value}\n"));
}

public sealed class XPTierRewardValidator
{
    public XPTierRewardValidator() { }

    public XPTierRewardValidator(bool isRemovalAllowed, RangeValidator<int> rangeValidator)
    {
        IsRemovalAllowed = isRemovalAllowed;
        RangeValidator = rangeValidator;
    }

    /// <summary>Whether the tier can have no reward.</summary>
    [JsonPropertyName("isRemovalAllowed")]
    public bool IsRemovalAllowed { get; set; }

    [JsonPropertyName("rangeValidator")]
    public RangeValidator<int> RangeValidator { get; set; }

    /// <inheritdoc cref="GamePassProgressionDataObjectSharedValidator.Validate"/>
    public int Validate(int reward, bool fixIfInValid)
    {
        if (reward == 0 && IsRemovalAllowed)
            return 0;
        if (reward == 0 && !fixIfInValid)
            throw new ArgumentException("Reward removal is illegal");
        return RangeValidator.Validate(reward, fixIfInValid);
    }

    public override string ToString() => $"isRemovalAllowed {IsRemovalAllowed}. xpRewardRange {RangeValidator}.";
}
