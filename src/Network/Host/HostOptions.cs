using System.Net;

namespace Pavuro.Network;

public sealed class HostOptions
{
    public IPAddress Address { get; set; } = IPAddress.Loopback;

    /// <summary>0 takes a free one.</summary>
    public int Port { get; set; }

    /// <summary>What a client has to name when it connects.</summary>
    public required string ApplicationName { get; set; }

    /// <inheritdoc cref="MessageWriter.UsesExtensions"/>
    public bool UsesExtensions { get; set; } = true;

    /// <summary>What the clock that all clients follow runs by.</summary>
    public TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>Where it begins, in ms.</summary>
    public int ClockStart { get; set; } = 1_000_000;

    public int MaxConnections { get; set; } = 500;

    /// <summary>How many clients may have connected lately without having said who they are.</summary>
    public int MaxNewcomers { get; set; } = 200;

    /// <summary>How many of them may come from one address: a whole class may begin at once.</summary>
    public int MaxNewcomersOfAddress { get; set; } = 50;

    /// <summary>How long, in ms, a client may be silent. It answers by itself while its game is busy.</summary>
    public int DisconnectTimeout { get; set; } = 20000;

    /// <summary>What one client may send each second for long. A player sends some 20 messages; building quickly, some 200.</summary>
    public int MessagesPerSecond { get; set; } = 500;

    public int BytesPerSecond { get; set; } = 1_000_000;

    public int LargestMessage { get; set; } = 900_000;

    /// <summary>In bytes: so much all clients together may keep it from forgetting.</summary>
    public long MostKept { get; set; } = 250_000_000;

    /// <summary>How many seconds' worth may come at once after a pause.</summary>
    public int BurstSeconds { get; set; } = 6;
}
