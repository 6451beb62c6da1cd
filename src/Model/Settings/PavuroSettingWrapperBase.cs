namespace Pavuro.Model;

/// <summary>A node of a settings tree.</summary>
public abstract class PavuroSettingWrapperBase(string key, PavuroSettingsCollectionBase? parent)
{
    /// <summary>The name under which the parent and the stored data know it.</summary>
    public string Key { get; } = key;

    /// <summary>None at a root.</summary>
    public PavuroSettingsCollectionBase? Parent { get; set; } = parent;
}
