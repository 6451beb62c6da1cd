namespace Pavuro.Network;

/// <summary>Hears everything that a <see cref="NetworkPeer"/> receives, always on the thread that calls the peer.</summary>
public interface IPeerListener
{
    void DebugReturn(DebugLevel level, string message);

    void OnStatusChanged(StatusCode statusCode);

    /// <summary>Something the server tells unasked.</summary>
    void OnEvent(byte code, MessageBody parameters);

    /// <summary>The server's answer to an operation.</summary>
    /// <param name="returnCode">0: done. Anything else is a failure that the operation defines.</param>
    void OnOperationResponse(byte operationCode, short returnCode, MessageBody parameters);
}
