/*
 * Builds one tree of settings for avatars and one for hovercrafts when the static fields are
 * initialised, and GetRoot then looks them up by object kind. Each tree starts at a collection
 * without a parent. Every node below it is constructed with its parent and also passed to that
 * parent's AddChild, so the two must name the same collection. Avatar skills hang directly under
 * their root, while hovercraft settings sit one level deeper in a group.
 */
using static Pavuro.Model.AvatarAttributeSettingType;

namespace Pavuro.Model;

/// <summary>The available skills with their defaults, ranges and prices. All callers share these trees and never change them.</summary>
public static class AttributePrototypeSettingsManager
{
    static readonly Dictionary<AttributeSettingWoType, PavuroSettingsCollectionBase> attributeSettingRoots = new()
    {
        [AttributeSettingWoType.Avatar] = CreateAvatarPrototypes(),
        [AttributeSettingWoType.HoverCraft] = CreateHoverCraftPrototypes(),
    };

    /// <summary>
    /// Throws KeyNotFoundException for a kind without an entry in the dictionary, so a new enum
    /// member needs a builder there too.
    /// </summary>
    public static PavuroSettingsCollectionBase GetRoot(AttributeSettingWoType attributeSettingWoType) =>
        attributeSettingRoots[attributeSettingWoType];

    /// <summary>
    /// Each call builds a new tree, separate from the one that GetRoot returns.
    /// </summary>
    public static PavuroSettingsCollectionBase CreateAvatarPrototypes()
    {
        var root = new PavuroSettingsCollectionBase(AvatarSettings, null);
        // The numbers are the default, minimum and maximum: 100 within 20 to 200. Each
        // APIntCalcZeroValueLinear or APFloatCalcZeroValueLinear here repeats the default as its
        // first argument, so change both together.
        Int(SuperSpeed, 100, 20, 200, new APIntCalcZeroValueLinear(100, 0.5f));
        Bool(DoubleJump, 100);
        Bool(EndlessAmmo, 100);
        Float(OxygenSupply, 20, 0, 500, new APFloatCalcZeroValueLinear(20, 0.1f, 0.5f));
        Int(MaxHealth, 100, 1, 200, new APIntCalcZeroValueLinear(100, 0.5f, 1));
        Int(DamageReduction, 20, 10, 80, new APIntCalcLinear(3));
        Int(JumpHeight, 100, 20, 200, new APIntCalcZeroValueLinear(100, 0.5f));
        Int(SlowFall, 50, 20, 80, new APIntCalcLinear(0.5f));
        Bool(CanWallJumpAnySurface, 25);
        Int(SlipperyFrictionMultiplier, 50, 25, 100, new APIntCalcLinear(-0.1f));
        Bool(BreathesWater, 0);
        // Restrictions have negative prices, unlike the switches above, which cost 0 or more.
        Bool(UnableToEquipWeapons, -50);
        Bool(UnableToCollectPickups, -30);
        return root;

        void Bool(string key, int price) => root.AddChild(new AttributeSettingBool(key, true, price, root));

        void Int(string key, int value, int min, int max, IAttributePointIntCalculator price) =>
            root.AddChild(new AttributeSettingInt(key, value, min, max, price, root));

        void Float(string key, float value, float min, float max, IAttributePointFloatCalculator price) =>
            root.AddChild(new AttributeSettingFloat(key, value, min, max, price, root));
    }

    static PavuroSettingsCollectionBase CreateHoverCraftPrototypes()
    {
        var root = new PavuroSettingsCollectionBase("HoverSettings", null);
        var group = new PavuroSettingsCollectionBase("HoverSubSettings", root);
        root.AddChild(group);
        group.AddChild(new AttributeSettingInt(
            HoverCraftAttributeSettingType.HoverSpeed, 5, 1, 10, new APIntCalcLinear(10), AttributeSettingsExclusivityFlag.Jump, group));
        group.AddChild(new AttributeSettingBool(HoverCraftAttributeSettingType.HoverJump, true, 100, group));
        // Keyed by the enum's integer value, because the setting below takes its default and
        // bounds as integers too.
        var rocketPrices = new Dictionary<int, int>
        {
            [(int)RocketType.Normal] = 10,
            [(int)RocketType.Speedy] = 100,
            [(int)RocketType.Insane] = 1000,
        };
        group.AddChild(new AttributeSettingEnum(
            HoverCraftAttributeSettingType.RocketType, (int)RocketType.Normal, rocketPrices, (int)RocketType.Normal, (int)RocketType.Insane,
            AttributeSettingsExclusivityFlag.Jump, group));
        return root;
    }
}

/// <summary>The objects that can have attribute settings.</summary>
public enum AttributeSettingWoType : byte
{
    Avatar = 0,
    HoverCraft = 1,
}

/// <summary>The keys of a hovercraft's settings.</summary>
public static class HoverCraftAttributeSettingType
{
    public const string HoverSpeed = "HoverSpeed";
    public const string HoverJump = "HoverJump";
    public const string RocketType = "RocketType";
}

/// <summary>
/// Normal and Insane are the bounds of the rocket setting, so they must stay the lowest and highest
/// values. A new type also needs a price.
/// </summary>
public enum RocketType
{
    Normal = 0,
    Speedy = 1,
    Insane = 2,
}
