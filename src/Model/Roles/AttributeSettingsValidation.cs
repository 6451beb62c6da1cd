namespace Pavuro.Model;

/// <summary>Validates settings that exclude each other.</summary>
public static class AttributeSettingsValidation
{
    /// <summary>
    /// Whether a change is compatible with the current settings. It can change existing settings, but not add any that shares an
    /// exclusivity flag with them.
    /// </summary>
    public static bool ValidateUpdate(PavuroSettingWrapperBase? rootDelta, PavuroSettingWrapperBase? rootDestination)
    {
        var taken = AttributeSettingsExclusivityFlag.None;
        PavuroSettingTools.Traverse(rootDestination, node =>
        {
            if (node is IAttributeSetting setting)
                taken |= setting.ExclusivityFlag;
        });
        return ValidateUpdateRecursion(rootDelta, rootDestination, taken);
    }

    static bool ValidateUpdateRecursion(
        PavuroSettingWrapperBase? delta, PavuroSettingWrapperBase? rootDestination, AttributeSettingsExclusivityFlag taken)
    {
        if (rootDestination == null)
            return true;
        if (delta == null)
            throw new ArgumentException("delta root can not be null");
        return delta is not PavuroSettingsCollectionBase group || group.Children.Values.All(child => child is PavuroSettingsCollectionBase
            ? ValidateUpdateRecursion(child, rootDestination, taken)
            : ValidateDeltaChild(child, rootDestination, taken));
    }

    static bool ValidateDeltaChild(
        PavuroSettingWrapperBase child, PavuroSettingWrapperBase rootDestination, AttributeSettingsExclusivityFlag taken) =>
        (((IAttributeSetting)child).ExclusivityFlag & taken) == 0 || PavuroSettingTools.RootDestinationContains(child, rootDestination);
}
