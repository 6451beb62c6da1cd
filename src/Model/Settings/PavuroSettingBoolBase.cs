/*
 * Makes a bool setting a leaf of the settings tree; ValueBool reads and writes the wrapped
 * setting, so each write raises its change event.
 */
namespace Pavuro.Model;

public class PavuroSettingBoolBase(string key, bool value, PavuroSettingsCollectionBase? parent)
    : PavuroSettingValueWrapperBase(key, new PavuroSettingBool(value), parent)
{
    public PavuroSettingBool PavuroSettingBool => (PavuroSettingBool)PavuroSetting;

    public bool ValueBool { get => PavuroSettingBool.ValueBool; set => PavuroSettingBool.ValueBool = value; }
}
