/*
 * Ties a value to its key in the tree and passes on the value's change event with the leaf as
 * argument, so that listeners can tell which setting was written.
 */
namespace Pavuro.Model;

/// <summary>A leaf of a settings tree: a value with its name.</summary>
public abstract class PavuroSettingValueWrapperBase : PavuroSettingWrapperBase
{
    protected PavuroSettingValueWrapperBase(string key, IPavuroSetting setting, PavuroSettingsCollectionBase? parent) : base(key, parent)
    {
        PavuroSetting = setting;
        setting.OnValueChange += _ => OnValueChange?.Invoke(this);
    }

    public event Action<PavuroSettingValueWrapperBase>? OnValueChange;

    public IPavuroSetting PavuroSetting { get; }

    public override string ToString() => PavuroSetting.ToString()!;
}
