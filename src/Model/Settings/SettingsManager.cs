namespace Pavuro.Model;

/// <summary>Reports edits of a settings tree.</summary>
public sealed class SettingsManager(SettingsReporter settingsReporter)
{
    /// <summary>Reports the node and its content as changed.</summary>
    public void UpdateSetting(PavuroSettingWrapperBase node) => settingsReporter.OnValueChange(PavuroSettingTools.GetSubTree(node));

    /// <summary>Reports the node and its content as removed.</summary>
    public void RemoveSetting(PavuroSettingWrapperBase node) => settingsReporter.OnValueRemoved(PavuroSettingTools.GetSubTree(node));

    public void Submit() => settingsReporter.Submit();
}
