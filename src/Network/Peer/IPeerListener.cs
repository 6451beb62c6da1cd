namespace Pavuro.Network;

/// <summary>Handles everything that a <see cref="NetworkPeer"/> receives, on the thread that calls the peer.</summary>
public interface IPeerListener
{
    void DebugReturn(DebugLevel level, string message);

    void OnStatusChanged(StatusCode statusCode);

    /// <summary>Called for messages that the server sends on its own.</summary>
    void OnEvent(byte code, MessageBody parameters);

    /// <summary>Called for the server's response to an operation.</summary>
    /// <param name="returnCode">0 means success. Each operation defines its own error codes.</param>
    void OnOperationResponse(byte operationCode, short returnCode, MessageBody parameters);
}

/// <summary>The state of the connection. Failures first report their cause, then <see cref="Disconnect"/>.</summary>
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
    DisconnectByServerJoinedElsewhere = 1046,
    DisconnectByServerStopped = 1047,
    EncryptionEstablished = 1048,
    EncryptionFailedToEstablish = 1049,
}
