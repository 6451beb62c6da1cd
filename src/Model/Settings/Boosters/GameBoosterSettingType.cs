namespace Pavuro.Model;

/// <summary>The names under which a game's boosters are stored.</summary>
public static class GameBoosterSettingType
{
    public const string JumpPower = "JumpPower";
    public const string Speed = "Speed";
    public const string GameCoinBoost = "GameCoinBoost";
    public const string Ammo = "Ammo";
    public const string Health = "Health";
    public const string XRayVision = "XRayVision";
    public const string PoisonResist = "PoisonResist";
}
