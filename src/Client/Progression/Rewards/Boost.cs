using System.Globalization;

namespace Pavuro.Client.Progression;

/// <summary>Something that players can have more of for a while.</summary>
/// <param name="valueOf">Finds out how much more, by its key.</param>
public sealed class Boost(BoostType type, string boostKey, string title, string description, string valueDescription,
    Func<string, float> valueOf)
{
    public BoostType Type { get; } = type;

    /// <summary>Its name among the game's settings, and in the shop.</summary>
    public string BoostKey { get; } = boostKey;

    /// <summary>What it is called.</summary>
    public string EditTitle => TM._(title);

    /// <summary>What its owner sets about it; nothing for those that only are or aren't.</summary>
    public string ValueDescription => valueDescription.Length == 0 ? "" : TM._(valueDescription);

    /// <summary>What it does, with <see cref="Value"/> in it.</summary>
    public string Description => Describe(Value);

    /// <summary>The present game has what it makes more of.</summary>
    public bool AllowedForGame { get; internal set; } = true;

    /// <summary>
    /// How much more, in percent, as this game's owner has set it; 0 for those that only are or aren't. It is looked up each time.
    /// </summary>
    public float Value => valueOf(BoostKey);

    /// <summary>What it would do with another value.</summary>
    public string Describe(float value) => string.Format(CultureInfo.InvariantCulture, TM._(description), value);
}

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
