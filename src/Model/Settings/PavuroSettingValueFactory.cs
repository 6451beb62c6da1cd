namespace Pavuro.Model;

/// <summary>Makes a leaf that has a stored value and otherwise the shape of its prototype.</summary>
public delegate PavuroSettingValueWrapperBase PavuroSettingValueFactory(
    KeyValuePair<string, object?> valuePair, PavuroSettingValueWrapperBase prototype, PavuroSettingsCollectionBase? parent);
