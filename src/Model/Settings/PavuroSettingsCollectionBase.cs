namespace Pavuro.Model;

/// <summary>A named group of settings, which keep the order in which they came.</summary>
public class PavuroSettingsCollectionBase(string key, PavuroSettingsCollectionBase? parent) : PavuroSettingWrapperBase(key, parent)
{
    readonly OrderedDictionary<string, PavuroSettingWrapperBase> children = [];

    public IReadOnlyDictionary<string, PavuroSettingWrapperBase> Children => children;

    public virtual void AddChild(PavuroSettingWrapperBase child) => children.Add(child.Key, child);

    /// <summary>An empty group of the same kind and name.</summary>
    public virtual PavuroSettingsCollectionBase CopyWithOutChildren(PavuroSettingsCollectionBase? parent) => new(Key, parent);

    public override string ToString() => Key;
}
