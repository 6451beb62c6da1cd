/*
 * Makes an enum setting a leaf of the tree; a starting value outside min to max throws, while
 * EnumValue clamps later writes.
 */
namespace Pavuro.Model;

public class PavuroSettingEnumBase(string key, int value, int min, int max, PavuroSettingsCollectionBase? parent)
    : PavuroSettingValueWrapperBase(key, new PavuroSettingEnum(value, min, max), parent)
{
    public PavuroSettingEnum PavuroSettingEnum => (PavuroSettingEnum)PavuroSetting;

    public int EnumValue { get => PavuroSettingEnum.EnumValue; set => PavuroSettingEnum.EnumValue = value; }
}
