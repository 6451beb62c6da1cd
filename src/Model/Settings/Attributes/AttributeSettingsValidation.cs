namespace Pavuro.Model;

/// <summary>Keeps apart the settings that exclude one another.</summary>
public static class AttributeSettingsValidation
{
    /// <summary>
    /// Whether the present settings take the change: it may change what is there, but add nothing that shares a flag with it.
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
