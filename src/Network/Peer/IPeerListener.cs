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

/// <summary>What became of the connection. A failure reports its cause first and <see cref="Disconnect"/> after it.</summary>
public enum StatusCode
{
    SecurityExceptionOnConnect = 1022,
    ExceptionOnConnect = 1023,
    Connect = 1024,
    Disconnect = 1025,
    Exception = 1026,
    SendError = 1030,
    ExceptionOnReceive = 1039,
    TimeoutDisconnect = 1040,
    DisconnectByServerTimeout = 1041,
    DisconnectByServerUserLimit = 1042,
    DisconnectByServerLogic = 1043,
    DisconnectByServerReasonUnknown = 1044,
    DisconnectByServerDiskFull = 1045,
    EncryptionEstablished = 1048,
    EncryptionFailedToEstablish = 1049,
}
