namespace Pavuro.Client.Progression;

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
