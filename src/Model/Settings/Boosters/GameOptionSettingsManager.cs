namespace Pavuro.Model;

/// <summary>The options of a game as they stand.</summary>
/// <param name="woData">The data of the game's options.</param>
public sealed class GameOptionSettingsManager(DataDictionary woData)
{
    /// <summary>Every option, with its default where none is stored.</summary>
    public List<PavuroSettingValueWrapperBase> GetOptions => GetSettingsSettingsList(PavuroSettingTools.CreatePrototypeWithUserValues(
        woData, GameOptionsPrototypeManager.CreateOptionSettingPrototypes(), PavuroSettingsFactory.PavuroSettingValueFactory));

    /// <summary>The leaves of a tree, in its order.</summary>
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

/// <summary>The names under which a game's options are stored.</summary>
public static class GameOptionSettingType
{
    public const string AllowRevive = "AllowRevive";
}
