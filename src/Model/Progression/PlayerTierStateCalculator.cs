using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>What the tiers of a game take, and what a player still lacks for each.</summary>
public sealed class PlayerTierStateCalculator
{
    /// <summary>Game points lead to tiers; otherwise a player keeps the one that he has.</summary>
    [JsonPropertyName("gamePassRewardsActivated")]
    public bool GamePassRewardsActivated { get; set; }

    /// <summary>There are no game points to be had in this game.</summary>
    [JsonPropertyName("gamePointVelocityIsZero")]
    public bool GamePointVelocityIsZero { get; set; }

    /// <summary>Game points for coming back each day.</summary>
    [JsonPropertyName("welcomeReward")]
    public int WelcomeReward { get; set; }

    /// <summary>For each of the tiers.</summary>
    [JsonPropertyName("progressionThresholds")]
    public Dictionary<GamePassTier, PlayerTierThresholds> ProgressionThresholds { get; set; } = [];

    /// <summary>How each tier stands for a player with so many points and such a tier of his own.</summary>
    public Dictionary<GamePassTier, PlayerTierState> GetTierPricingState(int gamePoints, GamePassTier ownedTier)
    {
        var states = new Dictionary<GamePassTier, PlayerTierState>();
        var below = TierLockState.Unlocked;
        int reachedAt = 0;
        foreach (var tier in Enum.GetValues<GamePassTier>())
        {
            var threshold = ProgressionThresholds[tier];
            int needed = threshold.GamePointRequirement;
            reachedAt += needed;
            var state = tier <= ownedTier || !GamePointVelocityIsZero && gamePoints >= reachedAt ? TierLockState.Unlocked
                : below == TierLockState.Unlocked ? TierLockState.PurchaseUnlock
                : TierLockState.Locked;
            int earned = state == TierLockState.PurchaseUnlock && !GamePointVelocityIsZero
                ? Math.Max(gamePoints + needed - reachedAt, 0)
                : 0;
            // In this order, for the client shows what the server takes.
            int saved = earned == 0 ? 0 : (int)((double)earned / needed * threshold.GoldPriceRequirement);
            states.Add(tier, state == TierLockState.Unlocked
                ? new(state, 0, needed, 0, threshold.GoldPriceRequirement)
                : new(state, needed - earned, needed, threshold.GoldPriceRequirement - saved, threshold.GoldPriceRequirement));
            below = state;
        }
        return states;
    }

    /// <summary>The tier to which so many points lead, and never a lower one than he has.</summary>
    public GamePassTier GetUnlockedTier(int gamePoints, GamePassTier currentTier)
    {
        var reached = GamePassTier.Tier0;
        int reachedAt = 0;
        foreach (var tier in Enum.GetValues<GamePassTier>())
        {
            if (!GamePassRewardsActivated || gamePoints < (reachedAt += ProgressionThresholds[tier].GamePointRequirement))
                break;
            reached = tier;
        }
        return reached > currentTier ? reached : currentTier;
    }

    public override string ToString() =>
        $"gamePassRewardsActivated {GamePassRewardsActivated}. welcomeReward {WelcomeReward}.{string.Concat(ProgressionThresholds.Select(tier => $"\n{tier.Key}. {tier.Value}."))}";
}

/// <summary>What one tier takes.</summary>
public sealed class PlayerTierThresholds
{
    public PlayerTierThresholds() { }

    public PlayerTierThresholds(int goldPriceRequirement, int gamePointRequirement, TimeSpan estimatedRequiredPlaytime)
    {
        GoldPriceRequirement = goldPriceRequirement;
        GamePointRequirement = gamePointRequirement;
        EstimatedRequiredPlaytime = estimatedRequiredPlaytime;
    }

    [JsonPropertyName("goldPriceRequirement")]
    public int GoldPriceRequirement { get; set; }

    /// <summary>On top of what the tiers below take.</summary>
    [JsonPropertyName("gamePointRequirement")]
    public int GamePointRequirement { get; set; }

    [JsonPropertyName("estimatedRequiredPlaytime")]
    public TimeSpan EstimatedRequiredPlaytime { get; set; }

    public static PlayerTierThresholds operator +(PlayerTierThresholds one, PlayerTierThresholds other) => new(
        one.GoldPriceRequirement + other.GoldPriceRequirement, one.GamePointRequirement + other.GamePointRequirement,
        one.EstimatedRequiredPlaytime + other.EstimatedRequiredPlaytime);

    public override string ToString() => $"goldPriceRequirement {GoldPriceRequirement}. gamePointRequirement {GamePointRequirement}. "
        + $"estimatedRequiredPlaytime {EstimatedRequiredPlaytime}.";
}

/// <summary>How one tier stands for a player.</summary>
/// <param name="GamePointRequirementBase">What it takes at first, on top of the tiers below.</param>
/// <param name="RemainingGoldPriceRequired">What he would pay now.</param>
public sealed record PlayerTierState(
    [property: JsonPropertyName("tierLockState")] TierLockState TierLockState,
    [property: JsonPropertyName("remainingGamePointRequired")] int RemainingGamePointRequired,
    [property: JsonPropertyName("gamePointRequirementBase")] int GamePointRequirementBase,
    [property: JsonPropertyName("remainingGoldPriceRequired")] int RemainingGoldPriceRequired,
    [property: JsonPropertyName("goldPriceRequirementBase")] int GoldPriceRequirementBase)
{
    public override string ToString() => $"tierLockState {TierLockState}. remainingGamePointRequired {RemainingGamePointRequired}. "
        + $"gamePointRequirementBase {GamePointRequirementBase}. remainingGoldPriceRequired {RemainingGoldPriceRequired}. "
        + $"goldPriceRequirementBase {GoldPriceRequirementBase}.";
}

public enum TierLockState
{
    /// <summary>The player has it.</summary>
    Unlocked = 0,

    /// <summary>The next one: it can be bought.</summary>
    PurchaseUnlock = 1,

    /// <summary>One below it is missing.</summary>
    Locked = 2,
}

/// <summary>What a player learns about tiers on coming into a game.</summary>
public sealed class PlayerGamePassProgressionPackage
{
    [JsonPropertyName("playerPlanetData")]
    public PlayerPlanetData PlayerPlanetData { get; set; } = new();

    [JsonPropertyName("playerTierStateCalculator")]
    public PlayerTierStateCalculator PlayerTierStateCalculator { get; set; } = new();

    public override string ToString() => $"playerPlanetData {PlayerPlanetData}.\nplayerTierStateCalculator {PlayerTierStateCalculator}.\n";
}
