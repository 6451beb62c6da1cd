namespace Pavuro.Network;

/// <summary>Hears everything that a <see cref="NetworkPeer"/> receives, always on the thread that calls the peer.</summary>
public interface IPeerListener
{
    void DebugReturn(DebugLevel level, string message);

    void OnOperationResponse(OperationResponse operationResponse);

    void OnStatusChanged(StatusCode statusCode);

    void OnEvent(EventData eventData);
}
