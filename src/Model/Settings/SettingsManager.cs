namespace Pavuro.Model;

/// <summary>Reports edits of a settings tree.</summary>
public sealed class SettingsManager(SettingsReporter settingsReporter)
{
    /// <summary>Reports all that the node holds as changed.</summary>
    public void UpdateSetting(PavuroSettingWrapperBase node) => settingsReporter.OnValueChange(PavuroSettingTools.GetSubTree(node));

    /// <summary>Reports all that the node holds as removed.</summary>
    public void RemoveSetting(PavuroSettingWrapperBase node) => settingsReporter.OnValueRemoved(PavuroSettingTools.GetSubTree(node));

    public void Submit() => settingsReporter.Submit();
}
