namespace Pavuro.Model;

/// <summary>The skills of one class or hovercraft: active and available ones, and changes to them.</summary>
public sealed class AttributeSettingsManager(
    DataDictionary woData, AttributeSettingWoType attributeSettingWoType, SettingsReporter settingsReporter)
{
    readonly SettingsManager settingsManager = new(settingsReporter);

    /// <summary>The stored skills. Null if there are none.</summary>
    public PavuroSettingsCollectionBase? Settings => Create(woData);

    /// <summary>The available skills that aren't stored, with their defaults.</summary>
    public PavuroSettingsCollectionBase AvailableAttributeSettings
    {
        get
        {
            var available = PavuroSettingTools.PavuroSettingsToDictionary(Prototype);
            CommonUtils.PartialRemoveFromHashtable(available, woData, acceptMissingValuesInTarget: true);
            return Create(available)!;
        }
    }

    PavuroSettingsCollectionBase Prototype => AttributePrototypeSettingsManager.GetRoot(attributeSettingWoType);

    /// <summary>Changes or adds a skill locally. The server receives it with the next submit.</summary>
    public void UpdateSetting(PavuroSettingWrapperBase setting) => settingsManager.UpdateSetting(setting);

    /// <inheritdoc cref="UpdateSetting"/>
    public void RemoveAvatarSetting(PavuroSettingWrapperBase setting) => settingsManager.RemoveSetting(setting);

    public void Submit() => settingsManager.Submit();

    PavuroSettingsCollectionBase? Create(DataDictionary values) =>
        PavuroSettingTools.CreateFromValues(values, Prototype, AttributeSettingsFactory.PavuroSettingValueFactoryAttributeSettings);
}
