using System.Buffers.Binary;
using System.Globalization;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>
/// The client's connection to the game server. Received messages wait for <see cref="Service"/>, which calls the listener. The connection
/// stays alive without these calls.
/// </summary>
public sealed class NetworkPeer(IPeerListener listener) : IDisposable
{
    readonly MessageWriter writer = new() { UsesExtensions = false };
    PeerConnection? link;
    ReceiveBuffer receiveBuffer = new(int.MaxValue);

    /// <summary>Timeout in ms for connecting to a port.</summary>
    public int ConnectTimeout { get; set; } = 3000;

    /// <summary>In ms: after this time without any packet from the server, the connection counts as lost.</summary>
    public int DisconnectTimeout
    {
        get;
        set
        {
            field = value;
            link?.Timeout = value;
        }
    } = 20000;

    /// <summary>
    /// In ms: maximum time that <see cref="Disconnect"/> waits for the last messages to arrive. On slow connections it waits longer, so
    /// that a lost packet can be sent again.
    /// </summary>
    public int LeaveTimeout { get; set; } = 1000;

    /// <summary>Whether the server has announced that it knows the extensions. Until then, <see cref="Send{T}"/> sends none.</summary>
    public bool UsesExtensions
    {
        get => writer.UsesExtensions;
        set => writer.UsesExtensions = value;
    }

    public DebugLevel DebugOut { get; set; } = DebugLevel.Error;

    public bool IsConnected => link is { IsConnected: true };

    /// <summary>The last measured value in ms.</summary>
    public int RoundTripTime => link?.Clock.RoundTripTime ?? 0;

    /// <summary>Milliseconds since the last packet from the server, including keep-alives.</summary>
    public int IdleMilliseconds => link?.IdleMilliseconds ?? 0;

    /// <summary>
    /// The server's clock in ms, which wraps around. All clients see the same time within a few ms. 0 before the connection.
    /// </summary>
    public int ServerTimeInMilliSeconds => link is { Clock.IsSet: true } ? link.Clock.Milliseconds : 0;

    /// <summary>Milliseconds since this machine was started, wrapping around.</summary>
    public static int LocalTimeInMilliSeconds => Environment.TickCount;

    /// <summary>
    /// Starts connecting to "host:port". The result is reported as a status. Returns false if the address is invalid or this peer is
    /// already connected.
    /// </summary>
    public bool Connect(string serverAddress, string applicationName)
    {
        if (IsConnected || !TryReadAddress(serverAddress, out string host, out int port))
        {
            Log(DebugLevel.Error, $"Can't connect to \"{serverAddress}\"");
            return false;
        }
        CloseLink();
        Log(DebugLevel.Info, $"Connecting to {host}, port {port}");
        link = new PeerConnection(ConnectTimeout, DisconnectTimeout);
        link.Start(host, port, applicationName);
        return true;
    }

    /// <summary>Passes everything that has arrived to the listener, then sends everything that is queued.</summary>
    /// <remarks>Can be called inside a callback: continues after the message that is being handled.</remarks>
    public void Service()
    {
        DispatchIncomingCommands();
        SendOutgoingCommands();
    }

    public void DispatchIncomingCommands()
    {
        var serviced = link;
        if (serviced == null)
            return;
        // Only handles packets that are already there, so that a busy server can't stop the game from rendering.
        int packetCount = serviced.Received.Count;
        while (true)
        {
            while (DispatchNext())
                if (link != serviced)
                    return;
            if (packetCount-- <= 0 || !serviced.Received.TryDequeue(out var received))
                return;
            if (received.Package != null)
                receiveBuffer.Open(received.Package, received.IsReliable);
            else
                listener.OnStatusChanged(received.Status);
            if (link != serviced)
                return;
        }
    }

    /// <summary>Sends queued messages. Returns false if there are none. Can be called from other threads.</summary>
    public bool SendOutgoingCommands() => link?.Flush() ?? false;

    /// <summary>
    /// Queues an operation for the next <see cref="Service"/>. Returns false without a connection, or if the server doesn't know the
    /// operation.
    /// </summary>
    public bool Send<T>(T operation, Delivery delivery = Delivery.Reliable) where T : IOperation =>
        Send(writer.Operation(operation), delivery);

    /// <inheritdoc cref="Send{T}"/>
    public bool SendOperation(byte operationCode, ParameterTable? parameters, Delivery delivery = Delivery.Reliable) =>
        Send(writer.Operation(operationCode, parameters), delivery);

    /// <summary>
    /// Sends queued messages, waits briefly for them to arrive, and disconnects. The listener is notified in the next
    /// <see cref="Service"/>.
    /// </summary>
    public void Disconnect()
    {
        if (link == null)
            return;
        link.Flush();
        link.AwaitArrival(LeaveTimeout);
        if (link.Close())
            link.Received.Enqueue((null, false, StatusCode.Disconnect));
    }

    public void Dispose() => CloseLink();

    void CloseLink()
    {
        receiveBuffer.Close();
        receiveBuffer = new(int.MaxValue);
        link?.Close();
        link = null;
    }

    bool Send(ReadOnlySpan<byte> operation, Delivery delivery)
    {
        if (operation.IsEmpty)
            return false;
        if (!IsConnected)
        {
            Log(DebugLevel.Warning, $"Can't send operation {operation[1]}: not connected");
            return false;
        }
        link!.Queue(operation, delivery);
        return true;
    }

    /// <summary>Passes on the next message of the open packet. Returns false if there is none.</summary>
    bool DispatchNext()
    {
        try
        {
            if (!receiveBuffer.TryNext(out var message))
                return false;
            if (message[0] == (byte)MessageKind.Event)
                listener.OnEvent(message[1], new MessageBody(message[2..]));
            else if (message[0] == (byte)MessageKind.Response && message.Length >= 4)
                listener.OnOperationResponse(message[1], BinaryPrimitives.ReadInt16LittleEndian(message[2..]),
                    new MessageBody(message[4..]));
            else
                throw new MalformedMessageException($"Unknown message kind {message[0]}");
        }
        catch (MalformedMessageException exception)
        {
            Log(DebugLevel.Error, "Invalid message from the server: " + exception.Message);
        }
        return true;
    }

    void Log(DebugLevel level, string message)
    {
        if (level <= DebugOut)
            listener.DebugReturn(level, message);
    }

    // The address may start with a scheme, which is ignored.
    static bool TryReadAddress(string address, out string host, out int port)
    {
        int scheme = address.IndexOf("://", StringComparison.Ordinal);
        string rest = scheme < 0 ? address : address[(scheme + 3)..];
        int colon = rest.LastIndexOf(':');
        host = colon > 0 ? rest[..colon].Trim('[', ']') : "";
        port = 0;
        return host.Length > 0 && int.TryParse(rest.AsSpan(colon + 1), NumberStyles.None, CultureInfo.InvariantCulture, out port)
            && port is > 0 and <= ushort.MaxValue;
    }
}

public enum Delivery : byte
{
    /// <summary>Always arrives, in order.</summary>
    Reliable,

    /// <summary>May be lost. Messages that arrive late are dropped, so the order is always correct.</summary>
    Sequenced,
}

/// <summary>Which messages the connection reports through <see cref="IPeerListener.DebugReturn"/>.</summary>
public enum DebugLevel : byte
{
    Off = 0,
    Error = 1,
    Warning = 2,
    Info = 3,
    All = 5,
}
