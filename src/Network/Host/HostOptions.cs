using System.Net;

namespace Pavuro.Network;

public sealed class HostOptions
{
    public IPAddress Address { get; set; } = IPAddress.Loopback;

    /// <summary>0 selects a free port.</summary>
    public int Port { get; set; }

    /// <summary>The name that clients must send when they connect.</summary>
    public required string ApplicationName { get; set; }

    /// <inheritdoc cref="MessageWriter.UsesExtensions"/>
    public bool UsesExtensions { get; set; } = true;

    /// <summary>The source of the clock that all clients follow.</summary>
    public TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>Initial value of the clock in ms.</summary>
    public int ClockStart { get; set; } = 1_000_000;

    public int MaxConnections { get; set; } = 500;

    /// <summary>Maximum number of connected clients that haven't joined yet.</summary>
    public int MaxPendingClients { get; set; } = 200;

    /// <summary>The same for a single address. A whole school class may join at the same time.</summary>
    public int MaxPendingClientsPerAddress { get; set; } = 50;

    /// <summary>In ms. Clients send keep-alives even while the game is busy.</summary>
    public int DisconnectTimeout { get; set; } = 20000;

    /// <summary>Sustained limit for each client. Players send about 20 messages per second, and up to 200 while building quickly.</summary>
    public int MessagesPerSecond { get; set; } = 500;

    public int BytesPerSecond { get; set; } = 1_000_000;

    public int MaxMessageSize { get; set; } = 900_000;

    /// <summary>Maximum bytes of unread and unprocessed data of all clients together.</summary>
    public long MaxBufferedBytes { get; set; } = 250_000_000;

    /// <summary>After a pause, clients may send as much as in this many seconds.</summary>
    public int BurstSeconds { get; set; } = 6;
}
