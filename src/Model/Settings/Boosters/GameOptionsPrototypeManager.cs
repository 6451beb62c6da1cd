namespace Pavuro.Model;

/// <summary>The options that a game has, with their defaults.</summary>
public static class GameOptionsPrototypeManager
{
    public const string Root = "GameOptionsRoot";

    /// <summary>A tree of its own for each caller.</summary>
    public static PavuroSettingsCollectionBase CreateOptionSettingPrototypes()
    {
        var root = new PavuroSettingsCollectionBase(Root, null);
        root.AddChild(new PavuroSettingBoolBase(GameOptionSettingType.AllowRevive, true, root));
        return root;
    }
}
