using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>Computes the requirements of a game's tiers, and what a player still needs for each.</summary>
public sealed class PlayerTierStateCalculator
{
    /// <summary>Whether crystals unlock tiers. If not, players keep their current tier.</summary>
    [JsonPropertyName("gamePassRewardsActivated")]
    public bool GamePassRewardsActivated { get; set; }

    /// <summary>Whether the game has no crystals.</summary>
    [JsonPropertyName("gamePointVelocityIsZero")]
    public bool GamePointVelocityIsZero { get; set; }

    /// <summary>Daily reward in crystals.</summary>
    [JsonPropertyName("welcomeReward")]
    public int WelcomeReward { get; set; }

    /// <summary>For each tier.</summary>
    [JsonPropertyName("progressionThresholds")]
    public Dictionary<GamePassTier, PlayerTierThresholds> ProgressionThresholds { get; set; } = [];

    /// <summary>The state of each tier for a player with the given crystals and tier.</summary>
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
            // In this order of operations, because the price on the client must match the server's.
            int saved = earned == 0 ? 0 : (int)((double)earned / needed * threshold.GoldPriceRequirement);
            states.Add(tier, state == TierLockState.Unlocked
                ? new(state, 0, needed, 0, threshold.GoldPriceRequirement)
                : new(state, needed - earned, needed, threshold.GoldPriceRequirement - saved, threshold.GoldPriceRequirement));
            below = state;
        }
        return states;
    }

    /// <summary>The tier that is unlocked with the given crystals, or the player's current tier if that is higher.</summary>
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

/// <summary>The requirements of one tier.</summary>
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

    /// <summary>In addition to the requirements of lower tiers.</summary>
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

/// <summary>The state of one tier for a player.</summary>
/// <param name="GamePointRequirementBase">The initial requirement, in addition to lower tiers.</param>
/// <param name="RemainingGoldPriceRequired">The current price for the player.</param>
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
    /// <summary>The player has the tier.</summary>
    Unlocked = 0,

    /// <summary>The next tier, which can be bought.</summary>
    PurchaseUnlock = 1,

    /// <summary>A lower tier is missing.</summary>
    Locked = 2,
}

/// <summary>Information about tiers for a player who joins a game.</summary>
public sealed class PlayerGamePassProgressionPackage
{
    [JsonPropertyName("playerPlanetData")]
    public PlayerPlanetData PlayerPlanetData { get; set; } = new();

    [JsonPropertyName("playerTierStateCalculator")]
    public PlayerTierStateCalculator PlayerTierStateCalculator { get; set; } = new();

    public override string ToString() => $"playerPlanetData {PlayerPlanetData}.\nplayerTierStateCalculator {PlayerTierStateCalculator}.\n";
}
