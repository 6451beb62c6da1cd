namespace Pavuro.Model;

/// <summary>
/// Carries edits of a world object's settings: into its data at once, so that menus show them, and to the server when the
/// editor submits them.
/// </summary>
public sealed class SettingsReporter(
    QBWorldObject worldObject, Action<int, DataDictionary> partialDataUpdate, Action<int, DataDictionary> partialDataRemove)
{
    DataDictionary? deltaData;
    DataDictionary? deltaRemovalData;

    /// <summary>Told of each change.</summary>
    public event Action<DataDictionary>? OnValueChangedLocal;

    /// <summary>Told, at each removal, of all removals since the last submit.</summary>
    public event Action<DataDictionary>? OnValueRemovedLocal;

    /// <summary>Merges a change into the object's data and into what the next submit sends.</summary>
    public void OnValueChange(DataDictionary deltaChange)
    {
        // What is merged becomes part of its target: each gets a copy of its own, or later edits would change what is to be sent.
        CommonUtils.PartialUpdateHashtable(deltaData ??= [], HashtableFunctions.DeepCopyHashTable(deltaChange));
        CommonUtils.PartialUpdateHashtable(worldObject.Data!, HashtableFunctions.DeepCopyHashTable(deltaChange));
        KeepFromRemoval(deltaChange);
        OnValueChangedLocal?.Invoke(deltaChange);
    }

    /// <summary>Removes what the entries name from the object's data, and from the server's with the next submit.</summary>
    public void OnValueRemoved(DataDictionary deltaChange)
    {
        CommonUtils.PartialRemoveFromHashtable(worldObject.Data!, deltaChange);
        CommonUtils.PartialUpdateHashtable(deltaRemovalData ??= [], HashtableFunctions.DeepCopyHashTable(deltaChange));
        OnValueRemovedLocal?.Invoke(deltaRemovalData);
    }

    /// <summary>Hands what has gathered to the senders, first the changes, then the removals.</summary>
    public void Submit()
    {
        if (deltaData != null)
        {
            partialDataUpdate(worldObject.Id, deltaData);
            deltaData = null;
        }
        if (deltaRemovalData != null)
        {
            partialDataRemove(worldObject.Id, deltaRemovalData);
            deltaRemovalData = null;
        }
    }

    /// <summary>What is set again after its removal must not be removed when both are sent.</summary>
    void KeepFromRemoval(DataDictionary change)
    {
        if (deltaRemovalData == null)
            return;
        CommonUtils.PartialRemoveFromHashtable(deltaRemovalData, change, acceptMissingValuesInTarget: true);
        if (CommonUtils.PruneEmptyDictionaries(deltaRemovalData))
            deltaRemovalData = null;
    }
}
