/*
 * Represents one booster as a tree node whose leaves are found by three fixed keys. The typed
 * properties look up and cast these leaves on each access, so they need a booster that has been
 * filled first. AddChild limits which keys can enter, while Validate checks that the set is
 * complete and that the node sits directly under the booster root.
 */
namespace Pavuro.Model;

/// <summary>A booster that a game offers to players, with its strength, price and duration.</summary>
public sealed class GameBoosterSettingWithGoldSetting(string key, PavuroSettingsCollectionBase? parent)
    : PavuroSettingsCollectionBase(key, parent)
{
    public const string SettingKey = "sk";
    public const string GoldSettingKey = "gsk";
    public const string TimeSettingKey = "tsk";

    /// <summary>The strength, or true for boosters without one.</summary>
    public PavuroSettingValueWrapperBase Setting => (PavuroSettingValueWrapperBase)Children[SettingKey];

    /// <summary>In percent; 0 for boosters without a strength.</summary>
    public float Strength => Setting.PavuroSetting.Value switch
    {
        int number => number,
        float number => number,
        _ => 0,
    };

    public PavuroSettingNumericBase<int> GoldPrice => (PavuroSettingNumericBase<int>)Children[GoldSettingKey];

    /// <summary>In seconds.</summary>
    public PavuroSettingNumericBase<int> BoostTime => (PavuroSettingNumericBase<int>)Children[TimeSettingKey];

    /// <summary>
    /// Rejects other keys before the base class sees the child, so a failed call leaves the booster
    /// unchanged.
    /// </summary>
    public override void AddChild(PavuroSettingWrapperBase child)
    {
        if (child.Key is not (SettingKey or GoldSettingKey or TimeSettingKey))
            throw new ArgumentException("Only child with setting key is accepted");
        base.AddChild(child);
    }

    /// <summary>
    /// Overridden so that a copy keeps this type; GetSettingsSettingsList finds boosters by type
    /// and would skip a plain collection.
    /// </summary>
    public override PavuroSettingsCollectionBase CopyWithOutChildren(PavuroSettingsCollectionBase? parent) =>
        new GameBoosterSettingWithGoldSetting(Key, parent);

    /// <summary>Throws if the booster is incomplete or in the wrong place.</summary>
    public void Validate()
    {
        // The first failing check decides the message. The count comes after the three key checks,
        // so a different count can only mean extra children. A missing parent gives "Invalid
        // root", so Parent isn't null in the last check.
        string? fault =
            !Children.ContainsKey(SettingKey) ? "Missing settingKey"
            : !Children.ContainsKey(GoldSettingKey) ? "Missing goldSettingKey"
            : !Children.ContainsKey(TimeSettingKey) ? "Missing timeSettingKey"
            : Children.Count != 3 ? "Unknown keys present in Gold with settings"
            : Parent?.Key != GameBoosterPrototypeSettingsManager.Root ? "Invalid root"
            : Parent.Parent != null ? "Parent is not root"
            : null;
        if (fault != null)
            throw new ArgumentException(fault);
    }

    /// <summary>
    /// Reads all three leaves, so it needs a complete booster.
    /// </summary>
    public override string ToString() => $"{Key}. Setting: {Setting} GoldSetting: {GoldPrice} TimeSetting: {BoostTime}";
}
