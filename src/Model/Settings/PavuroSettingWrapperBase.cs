/*
 * Builds the settings tree from groups, which hold child nodes by key, and leaves, which wrap an
 * IPavuroSetting. A write through a typed leaf property goes to the wrapped setting, which clamps
 * it if it has a range, stores it and raises its event; the leaf then raises its own event with
 * itself as argument. Parent links lead up and Children leads down, and the two are set
 * separately, so create a node with the group that it is then added to.
 */
namespace Pavuro.Model;

/// <summary>A node of a settings tree.</summary>
public abstract class PavuroSettingWrapperBase(string key, PavuroSettingsCollectionBase? parent)
{
    /// <summary>The key in the parent and in stored data.</summary>
    public string Key { get; } = key;

    /// <summary>Null for the root.</summary>
    public PavuroSettingsCollectionBase? Parent { get; set; } = parent;
}

/// <summary>A leaf of a settings tree: a value with its key.</summary>
public abstract class PavuroSettingValueWrapperBase : PavuroSettingWrapperBase
{
    protected PavuroSettingValueWrapperBase(string key, IPavuroSetting setting, PavuroSettingsCollectionBase? parent) : base(key, parent)
    {
        PavuroSetting = setting;
        // The lambda reads the event at each write, so handlers added after construction are
        // called too.
        setting.OnValueChange += _ => OnValueChange?.Invoke(this);
    }

    public event Action<PavuroSettingValueWrapperBase>? OnValueChange;

    public IPavuroSetting PavuroSetting { get; }

    public override string ToString() => PavuroSetting.ToString()!;
}

/// <summary>A named group of settings, in the order of insertion.</summary>
public class PavuroSettingsCollectionBase(string key, PavuroSettingsCollectionBase? parent) : PavuroSettingWrapperBase(key, parent)
{
    readonly OrderedDictionary<string, PavuroSettingWrapperBase> children = [];

    public IReadOnlyDictionary<string, PavuroSettingWrapperBase> Children => children;

    /// <summary>
    /// Throws if the key is already present. The child's Parent isn't set here.
    /// </summary>
    public virtual void AddChild(PavuroSettingWrapperBase child) => children.Add(child.Key, child);

    /// <summary>An empty group of the same kind with the same key.</summary>
    public virtual PavuroSettingsCollectionBase CopyWithOutChildren(PavuroSettingsCollectionBase? parent) => new(Key, parent);

    public override string ToString() => Key;
}

public class PavuroSettingBoolBase(string key, bool value, PavuroSettingsCollectionBase? parent)
    : PavuroSettingValueWrapperBase(key, new PavuroSettingBool(value), parent)
{
    /// <summary>
    /// The cast holds because the constructor always wraps a PavuroSettingBool.
    /// </summary>
    public PavuroSettingBool PavuroSettingBool => (PavuroSettingBool)PavuroSetting;

    public bool ValueBool { get => PavuroSettingBool.ValueBool; set => PavuroSettingBool.ValueBool = value; }
}

public class PavuroSettingEnumBase(string key, int value, int min, int max, PavuroSettingsCollectionBase? parent)
    : PavuroSettingValueWrapperBase(key, new PavuroSettingEnum(value, min, max), parent)
{
    public PavuroSettingEnum PavuroSettingEnum => (PavuroSettingEnum)PavuroSetting;

    /// <summary>
    /// With limits 0 and 3, writing 7 stores 3. Writing 7 through PavuroSetting.Value skips the
    /// clamp and stores 7.
    /// </summary>
    public int EnumValue { get => PavuroSettingEnum.EnumValue; set => PavuroSettingEnum.EnumValue = value; }
}

public class PavuroSettingNumericBase<T>(string key, T value, T min, T max, PavuroSettingsCollectionBase? parent)
    : PavuroSettingValueWrapperBase(key, new PavuroSettingNumeric<T>(value, min, max), parent) where T : struct, IComparable<T>
{
    public PavuroSettingNumeric<T> PavuroSettingNumeric => (PavuroSettingNumeric<T>)PavuroSetting;

    /// <summary>
    /// For float, writing NaN stores Min, because NaN compares as less than Min.
    /// </summary>
    public T NumericValue { get => PavuroSettingNumeric.NumericValue; set => PavuroSettingNumeric.NumericValue = value; }
}
