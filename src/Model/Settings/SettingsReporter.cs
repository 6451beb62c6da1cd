namespace Pavuro.Model;

/// <summary>
/// Applies edits of a world object's settings: immediately to its local data, so that menus show them, and to the server when the editor
/// submits them.
/// </summary>
public sealed class SettingsReporter(
    QBWorldObject worldObject, Action<int, DataDictionary> partialDataUpdate, Action<int, DataDictionary> partialDataRemove)
{
    DataDictionary? deltaData;
    DataDictionary? deltaRemovalData;

    /// <summary>Raised for each change.</summary>
    public event Action<DataDictionary>? OnValueChangedLocal;

    /// <summary>Raised for each removal, with all removals since the last submit.</summary>
    public event Action<DataDictionary>? OnValueRemovedLocal;

    /// <summary>Merges a change into the object's data and into the data for the next submit.</summary>
    public void OnValueChange(DataDictionary deltaChange)
    {
        // Merged dictionaries become part of their target. Without separate copies, later edits would modify the data that is waiting to be
        // sent.
        CommonUtils.PartialUpdateHashtable(deltaData ??= [], HashtableFunctions.DeepCopyHashTable(deltaChange));
        CommonUtils.PartialUpdateHashtable(worldObject.Data!, HashtableFunctions.DeepCopyHashTable(deltaChange));
        CancelRemoval(deltaChange);
        OnValueChangedLocal?.Invoke(deltaChange);
    }

    /// <summary>Removes entries from the object's data, and from the server's data with the next submit.</summary>
    public void OnValueRemoved(DataDictionary deltaChange)
    {
        CommonUtils.PartialRemoveFromHashtable(worldObject.Data!, deltaChange);
        CommonUtils.PartialUpdateHashtable(deltaRemovalData ??= [], HashtableFunctions.DeepCopyHashTable(deltaChange));
        OnValueRemovedLocal?.Invoke(deltaRemovalData);
    }

    /// <summary>Sends the collected changes, then the removals.</summary>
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

    /// <summary>
    /// Call this before applying a change from the server, which may be older than the edits that haven't been sent yet.
    /// </summary>
    public void KeepUnsent(DataDictionary change)
    {
        if (deltaData != null)
            CommonUtils.PartialUpdateHashtable(change, HashtableFunctions.DeepCopyHashTable(deltaData));
    }

    /// <summary>Settings that were removed and then set again must not be removed after sending both.</summary>
    void CancelRemoval(DataDictionary change)
    {
        if (deltaRemovalData == null)
            return;
        CommonUtils.PartialRemoveFromHashtable(deltaRemovalData, change, acceptMissingValuesInTarget: true);
        if (CommonUtils.PruneEmptyDictionaries(deltaRemovalData))
            deltaRemovalData = null;
    }
}
