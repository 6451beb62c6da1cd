namespace Pavuro.Model;

/// <summary>The names under which a game's options are stored.</summary>
public static class GameOptionSettingType
{
    public const string AllowRevive = "AllowRevive";
}
