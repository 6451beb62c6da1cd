namespace Pavuro.Model;

/// <summary>The names under which a hovercraft's tuning is stored.</summary>
public static class HoverCraftAttributeSettingType
{
    public const string HoverSpeed = "HoverSpeed";
    public const string HoverJump = "HoverJump";
    public const string RocketType = "RocketType";
}
