/*
 * Keeps the ids of objects whose runtime variables are to be sent. Once a frame it looks up each
 * object, collects the changes that are due and passes them to the server request. A single object
 * can also be sent on demand, and ids that no longer lead to an object are dropped after the pass.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>Sends changed runtime values of the local player's objects.</summary>
public sealed class RuntimeVariableNetworkManager
{
    readonly HashSet<int> runtimeDataVariables = [];
    readonly List<int> removeList = [];

    public void AddRuntimeDataVariables(int id)
    {
        if (!runtimeDataVariables.Add(id))
            throw new InvalidOperationException("RuntimeDataVariables allready exists");
    }

    public bool ContainsRuntimeVariables(int id) => runtimeDataVariables.Contains(id);

    public void RemoveRuntimeDataVariables(int id)
    {
        if (!runtimeDataVariables.Remove(id))
            throw new InvalidOperationException("wo Id not found");
    }

    /// <summary>Called once a frame while playing.</summary>
    public void SendRuntimeData()
    {
        foreach (int id in runtimeDataVariables)
            if (SendRuntimeData(QBGameControllerBase.WOCM.GetWorldObjectClient(id), immediateSend: false))
                removeList.Add(id);
        // Removal waits until the loop has ended, so the set is not changed while it is
        // enumerated.
        foreach (int id in removeList)
            runtimeDataVariables.Remove(id);
        removeList.Clear();
    }

    /// <summary>Returns true if the object no longer exists.</summary>
    /// <param name="immediateSend">Ignores the send intervals.</param>
    public bool SendRuntimeData(QBWorldObjectClient? wo, bool immediateSend)
    {
        if (wo is null)
        {
            Log.Error("Attempt to update world object, but object not registered in world");
            return true;
        }
        // Send returns null when nothing is due, and then no request goes out.
        if (wo.RuntimeDataVariables.Send(immediateSend) is { } delta)
            QBGameControllerBase.OperationRequests.UpdateWorldObjectRunTimeData(wo.Id, delta);
        return false;
    }
}
