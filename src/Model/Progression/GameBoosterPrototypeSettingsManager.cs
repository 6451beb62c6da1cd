/*
 * Builds the tree of available boosters and reads boosters back out of such trees. The root holds
 * one GameBoosterSettingWithGoldSetting per booster key, and each of those holds three leaves:
 * price, duration and strength. CreateDefaultInt, CreateDefaultFloat and CreateDefaultBool first
 * call CreateDefaultGameBoosterSettingWithGoldSetting for the node with its price and duration,
 * then add the strength leaf. GetSettingsSettingsList collects the boosters of a given tree, and
 * GetDefaultSettingsSubSet turns chosen prototypes into a DataDictionary. Nothing is cached here,
 * so changes to one tree don't show up in the next.
 */
using static Pavuro.Model.GameBoosterSettingType;

namespace Pavuro.Model;

/// <summary>The available boosters with their defaults and ranges.</summary>
public static class GameBoosterPrototypeSettingsManager
{
    /// <summary>
    /// GameBoosterSettingWithGoldSetting.Validate compares the parent's key with this value, so a
    /// booster under any other root is rejected.
    /// </summary>
    public const string Root = "GameBoosterPrototypeSetting";

    /// <summary>The key for settings of boosters that the game doesn't offer at the moment.</summary>
    public const string FormerRoot = "FormerBoosters";

    public const int DefaultValGold = 10;
    public const int DefaultMinGold = 5;
    public const int DefaultMaxGold = 50;

    // All boosters have the same duration.
    public const int DefaultValTimeSeconds = 600;
    /// <summary>
    /// Equal to the default and the maximum, so the range contains only 600 seconds, or ten
    /// minutes.
    /// </summary>
    public const int DefaultMinTimeSeconds = 600;
    public const int DefaultMaxTimeSeconds = 600;

    /// <summary>Creates a separate tree for each caller.</summary>
    public static PavuroSettingsCollectionBase CreateGameBoosterSettingPrototypes()
    {
        var root = new PavuroSettingsCollectionBase(Root, null);
        // The numbers are default, minimum and maximum, so PoisonResist starts at 50 within 10 to
        // 100.
        CreateDefaultInt(50, 10, 100, PoisonResist, root);
        CreateDefaultInt(50, 10, 100, JumpPower, root);
        CreateDefaultInt(10, 5, 100, Speed, root);
        CreateDefaultInt(50, 25, 200, Health, root);
        // Boosters that are only on or off have no range to pass; their strength leaf holds true.
        CreateDefaultBool(GameCoinBoost, root);
        CreateDefaultBool(Ammo, root);
        CreateDefaultBool(XRayVision, root);
        return root;
    }

    /// <summary>Adds a booster with a price and a duration, but no strength yet.</summary>
    public static GameBoosterSettingWithGoldSetting CreateDefaultGameBoosterSettingWithGoldSetting(
        string key, PavuroSettingsCollectionBase root)
    {
        // The link is made in both directions: the constructor sets the parent, which Validate
        // reads, and AddChild below makes the booster reachable from the root.
        var booster = new GameBoosterSettingWithGoldSetting(key, root);
        CreateGoldSetting(booster);
        CreateTimeSetting(booster);
        // The booster is already in the tree here, so the caller must still add a leaf under
        // SettingKey, or Validate reports "Missing settingKey".
        root.AddChild(booster);
        return booster;
    }

    public static void CreateGoldSetting(GameBoosterSettingWithGoldSetting booster) =>
        booster.AddChild(new PavuroSettingNumericBase<int>(
            GameBoosterSettingWithGoldSetting.GoldSettingKey,
            DefaultValGold, DefaultMinGold, DefaultMaxGold, booster));

    public static void CreateTimeSetting(GameBoosterSettingWithGoldSetting booster) =>
        booster.AddChild(new PavuroSettingNumericBase<int>(
            GameBoosterSettingWithGoldSetting.TimeSettingKey,
            DefaultValTimeSeconds, DefaultMinTimeSeconds, DefaultMaxTimeSeconds, booster));

    public static void CreateDefaultInt(int defaultVal, int minVal, int maxVal, string key, PavuroSettingsCollectionBase root)
    {
        var booster = CreateDefaultGameBoosterSettingWithGoldSetting(key, root);
        booster.AddChild(new PavuroSettingNumericBase<int>(
            GameBoosterSettingWithGoldSetting.SettingKey, defaultVal, minVal, maxVal, booster));
    }

    public static void CreateDefaultFloat(float defaultVal, float minVal, float maxVal, string key, PavuroSettingsCollectionBase root)
    {
        var booster = CreateDefaultGameBoosterSettingWithGoldSetting(key, root);
        booster.AddChild(new PavuroSettingNumericBase<float>(
            GameBoosterSettingWithGoldSetting.SettingKey, defaultVal, minVal, maxVal, booster));
    }

    public static void CreateDefaultBool(string key, PavuroSettingsCollectionBase root)
    {
        var booster = CreateDefaultGameBoosterSettingWithGoldSetting(key, root);
        // The value true fills the required SettingKey slot, and
        // GameBoosterSettingWithGoldSetting.Strength turns a bool into 0.
        booster.AddChild(new PavuroSettingBoolBase(GameBoosterSettingWithGoldSetting.SettingKey, true, booster));
    }

    /// <summary>The boosters in a tree, in order.</summary>
    public static List<GameBoosterSettingWithGoldSetting> GetSettingsSettingsList(PavuroSettingWrapperBase? root)
    {
        var boosters = new List<GameBoosterSettingWithGoldSetting>();
        // The type test drops the plain root and the leaves, which Traverse also passes to the
        // callback.
        PavuroSettingTools.Traverse(root, node =>
        {
            if (node is GameBoosterSettingWithGoldSetting booster)
                boosters.Add(booster);
        });
        return boosters;
    }

    /// <summary>
    /// ToDictionary throws an ArgumentException if two boosters in the tree share a key.
    /// </summary>
    public static Dictionary<string, GameBoosterSettingWithGoldSetting> GetSettingsDictionary(PavuroSettingWrapperBase? root) =>
        GetSettingsSettingsList(root).ToDictionary(booster => booster.Key);

    /// <summary>The stored form of these boosters with their defaults.</summary>
    public static DataDictionary GetDefaultSettingsSubSet(IEnumerable<string> keys)
    {
        var prototypes = CreateGameBoosterSettingPrototypes();
        var settings = new DataDictionary();
        // Each key must name a prototype, because it is looked up without a check. No keys give an
        // empty dictionary.
        foreach (string key in keys)
            CommonUtils.PartialUpdateHashtable(settings, PavuroSettingTools.GetSubTree(prototypes.Children[key]));
        return settings;
    }
}

/// <summary>The keys of a game's boosters.</summary>
public static class GameBoosterSettingType
{
    /// <summary>
    /// These strings are the node keys in the prototype tree, so lookups by key depend on their
    /// exact values.
    /// </summary>
    public const string JumpPower = "JumpPower";
    public const string Speed = "Speed";
    public const string GameCoinBoost = "GameCoinBoost";
    public const string Ammo = "Ammo";
    public const string Health = "Health";
    public const string XRayVision = "XRayVision";
    public const string PoisonResist = "PoisonResist";
}
