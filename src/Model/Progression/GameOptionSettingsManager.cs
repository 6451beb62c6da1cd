namespace Pavuro.Model;

/// <summary>The current options of a game.</summary>
/// <param name="woData">The data of the game's options.</param>
public sealed class GameOptionSettingsManager(DataDictionary woData)
{
    /// <summary>All options, with defaults for those that aren't stored.</summary>
    public List<PavuroSettingValueWrapperBase> GetOptions => GetSettingsSettingsList(PavuroSettingTools.CreatePrototypeWithUserValues(
        woData, GameOptionsPrototypeManager.CreateOptionSettingPrototypes(), PavuroSettingsFactory.PavuroSettingValueFactory));

    /// <summary>The leaves of a tree, in order.</summary>
    public static List<PavuroSettingValueWrapperBase> GetSettingsSettingsList(PavuroSettingWrapperBase? root)
    {
        var leaves = new List<PavuroSettingValueWrapperBase>();
        PavuroSettingTools.Traverse(root, node =>
        {
            if (node is PavuroSettingValueWrapperBase leaf)
                leaves.Add(leaf);
        });
        return leaves;
    }
}

/// <summary>The available options with their defaults.</summary>
public static class GameOptionsPrototypeManager
{
    public const string Root = "GameOptionsRoot";

    /// <summary>Creates a separate tree for each caller.</summary>
    public static PavuroSettingsCollectionBase CreateOptionSettingPrototypes()
    {
        var root = new PavuroSettingsCollectionBase(Root, null);
        root.AddChild(new PavuroSettingBoolBase(GameOptionSettingType.AllowRevive, true, root));
        return root;
    }
}

/// <summary>The keys of a game's options.</summary>
public static class GameOptionSettingType
{
    public const string AllowRevive = "AllowRevive";
}
