using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>For operations that must not be sent again before the server has responded.</summary>
public sealed class OperationResponsePendingManager(NetworkPeer peer)
{
    readonly HashSet<QBOperationCodes> pendingOperations = [];

    /// <summary>Sends the operation unless it is pending. Returns whether it was sent.</summary>
    public bool AddOperationCodeToPending<T>(T operation) where T : IAnsweredOperation
    {
        var code = (QBOperationCodes)MessageCode<T>.Value;
        if (pendingOperations.Contains(code))
        {
            Log.Warning("Operation is already pending!");
            return false;
        }
        // An operation that wasn't sent gets no response.
        return peer.Send(operation) && pendingOperations.Add(code);
    }

    public bool IsOperationPending(QBOperationCodes code) => pendingOperations.Contains(code);

    /// <summary>Every response clears its operation, even if it wasn't sent by this class.</summary>
    public void TryRemovePendingOperation(QBOperationCodes code) => pendingOperations.Remove(code);
}
