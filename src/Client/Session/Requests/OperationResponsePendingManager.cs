using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>For operations that must not be sent again before they were answered.</summary>
public sealed class OperationResponsePendingManager(NetworkPeer peer)
{
    readonly HashSet<QBOperationCodes> pendingOperations = [];

    /// <summary>Sends the operation, unless it is on its way already; true when it was sent.</summary>
    public bool AddOperationCodeToPending<T>(T operation) where T : IAnsweredOperation
    {
        var code = (QBOperationCodes)MessageCode<T>.Value;
        if (pendingOperations.Contains(code))
        {
            Log.Warning("Operation is already pending!");
            return false;
        }
        // What never went out is never answered.
        return peer.Send(operation) && pendingOperations.Add(code);
    }

    public bool IsOperationPending(QBOperationCodes code) => pendingOperations.Contains(code);

    /// <summary>Each answer frees its code, also that of an operation which wasn't sent here.</summary>
    public void TryRemovePendingOperation(QBOperationCodes code) => pendingOperations.Remove(code);
}
