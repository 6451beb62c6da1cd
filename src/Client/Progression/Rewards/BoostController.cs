using System.Diagnostics.CodeAnalysis;

namespace Pavuro.Client.Progression;

/// <summary>The boosts that the player has at the moment. So far they only work; offers and prices are being built here.</summary>
public sealed class BoostController
{
    readonly Dictionary<BoostType, Boost> activeBoosts = [];
    readonly Dictionary<BoostType, Action> onBoostTypeUpdate = [];

    /// <summary>Boosts that are good for something in the present game.</summary>
    readonly HashSet<BoostType> allowedForGame =
        [.. Enum.GetValues<BoostType>().Except([BoostType.AmmoIntMultiplier, BoostType.GameCoinsIntMultiplier])];

    public void ActivateBoost(Boost boost)
    {
        activeBoosts[boost.Type] = boost;
        onBoostTypeUpdate.GetValueOrDefault(boost.Type)?.Invoke();
    }

    public bool TryGetActiveBoost(BoostType type, [NotNullWhen(true)] out Boost? boost) => activeBoosts.TryGetValue(type, out boost);

    /// <summary>The present game has, or has not, what such a boost makes more of.</summary>
    public void AllowBoost(BoostType type, bool allowed)
    {
        if (allowed)
            allowedForGame.Add(type);
        else
            allowedForGame.Remove(type);
    }

    /// <summary>Whether such a boost can be offered now.</summary>
    public bool IsAllowedForGame(BoostType type) => allowedForGame.Contains(type);

    /// <summary>Called whenever a boost of that kind comes or goes.</summary>
    public void SubscribeToBoostChanged(BoostType type, Action callback) =>
        onBoostTypeUpdate[type] = onBoostTypeUpdate.GetValueOrDefault(type) + callback;

    public void UnSubscribeToBoostChanged(BoostType type, Action callback) =>
        onBoostTypeUpdate[type] = (onBoostTypeUpdate.GetValueOrDefault(type) - callback)!;
}

/// <param name="Value">How much more, in percent; 0 for those that only are or aren't.</param>
public sealed record Boost(BoostType Type, int Value);

/// <summary>What a player can have more of for a while. The names also stand in statistics.</summary>
public enum BoostType
{
    AmmoIntMultiplier,
    MovementSpeedFloatMultiplier,
    GameCoinsIntMultiplier,
    ExtraHealthFloatMultiplier,
    XRayVision,
    JumpPowerFloatMultiplier,
    PoisonResistPercentage,
}
