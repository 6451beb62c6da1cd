using System.Globalization;

namespace Pavuro.Client.Progression;

/// <summary>A temporary advantage for players.</summary>
/// <param name="valueOf">Returns the strength of the boost with the given key.</param>
public sealed class Boost(BoostType type, string boostKey, string title, string description, string valueDescription,
    Func<string, float> valueOf)
{
    public BoostType Type { get; } = type;

    /// <summary>The key in the game's settings and in the shop.</summary>
    public string BoostKey { get; } = boostKey;

    /// <summary>The translated name.</summary>
    public string EditTitle => TM._(title);

    /// <summary>The translated name of the setting for the strength. Empty for boosts without one.</summary>
    public string ValueDescription => valueDescription.Length == 0 ? "" : TM._(valueDescription);

    /// <summary>The translated effect, including <see cref="Value"/>.</summary>
    public string Description => Describe(Value);

    /// <summary>Whether the boost has an effect in this game.</summary>
    public bool AllowedForGame { get; internal set; } = true;

    /// <summary>The strength in percent, as set by the game's owner. 0 for boosts without a strength. Not cached.</summary>
    public float Value => valueOf(BoostKey);

    /// <summary>The translated effect for a different strength.</summary>
    public string Describe(float value) => string.Format(CultureInfo.InvariantCulture, TM._(description), value);
}

/// <summary>The kinds of boosts. Statistics contain the names.</summary>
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
