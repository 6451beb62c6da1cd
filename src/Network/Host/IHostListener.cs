namespace Pavuro.Network;

/// <summary>Hears everything that a <see cref="NetworkHost"/> receives, from inside <see cref="NetworkHost.Receive"/> only.</summary>
public interface IHostListener
{
    void OnConnected(HostConnection connection);

    void OnOperation(HostConnection connection, byte operationCode, MessageBody parameters);

    /// <summary>Comes once for every connection that was reported.</summary>
    void OnDisconnected(HostConnection connection);
}
