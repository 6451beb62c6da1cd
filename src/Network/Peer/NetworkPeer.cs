using System.Buffers.Binary;
using System.Globalization;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>
/// The client's connection to the game server. What arrives waits for <see cref="Service"/>, which calls the listener; the
/// connection itself stays alive without it.
/// </summary>
public sealed class NetworkPeer(IPeerListener listener) : IDisposable
{
    readonly MessageWriter writer = new() { UsesExtensions = false };
    PeerLink? link;
    Inbox inbox = new(int.MaxValue);

    /// <summary>How long, in ms, a port is tried.</summary>
    public int ConnectTimeout { get; set; } = 3000;

    /// <summary>How long, in ms, the server may be silent before the connection counts as lost.</summary>
    public int DisconnectTimeout
    {
        get;
        set
        {
            field = value;
            link?.Patience = value;
        }
    } = 20000;

    /// <summary>How long, in ms, <see cref="Disconnect"/> waits for what was said last to arrive.</summary>
    public int PatienceOnLeaving { get; set; } = 1000;

    /// <summary>Whether the server has announced that it knows the extensions. Until then, <see cref="Send{T}"/> doesn't send any.</summary>
    public bool UsesExtensions
    {
        get => writer.UsesExtensions;
        set => writer.UsesExtensions = value;
    }

    public DebugLevel DebugOut { get; set; } = DebugLevel.Error;

    public bool IsConnected => link is { IsConnected: true };

    /// <summary>The time of the last question and answer, in ms.</summary>
    public int RoundTripTime => link?.Clock.RoundTripTime ?? 0;

    /// <summary>For how many ms nothing has come from the server, not even a sign of life.</summary>
    public int Silence => link?.Silence ?? 0;

    /// <summary>The server's clock in ms, which wraps around. All clients see the same within a few ms. 0 before the connection.</summary>
    public int ServerTimeInMilliSeconds => link is { Clock.IsSet: true } ? link.Clock.Milliseconds : 0;

    /// <summary>Milliseconds since this machine was started, wrapping around.</summary>
    public static int LocalTimeInMilliSeconds => Environment.TickCount;

    /// <summary>
    /// Starts connecting to "host:port"; the outcome comes as a status. False when the address can't be one, or when this
    /// peer is connected already.
    /// </summary>
    public bool Connect(string serverAddress, string applicationName)
    {
        if (IsConnected || !TryReadAddress(serverAddress, out string host, out int port))
        {
            Tell(DebugLevel.Error, $"Can't connect to \"{serverAddress}\"");
            return false;
        }
        Drop();
        Tell(DebugLevel.Info, $"Connecting to {host}, port {port}");
        link = new PeerLink(ConnectTimeout, DisconnectTimeout);
        link.Start(host, port, applicationName);
        return true;
    }

    /// <summary>Calls the listener with everything that has arrived, then sends everything that is queued.</summary>
    /// <remarks>May be called from inside a callback: it goes on behind the message being handled.</remarks>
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
        // Not more than is there now: a busy server must not keep the game from drawing.
        int packages = serviced.Received.Count;
        while (true)
        {
            while (DispatchNext())
                if (link != serviced)
                    return;
            if (packages-- <= 0 || !serviced.Received.TryDequeue(out var received))
                return;
            if (received.Package != null)
                inbox.Open(received.Package, received.IsReliable);
            else
                listener.OnStatusChanged(received.Status);
            if (link != serviced)
                return;
        }
    }

    /// <summary>Sends what is queued; false when there was nothing. May be called from another thread.</summary>
    public bool SendOutgoingCommands() => link?.Flush() ?? false;

    /// <summary>
    /// Queues an operation for the next <see cref="Service"/>. False when there is no connection, or when the server doesn't know the
    /// operation.
    /// </summary>
    public bool Send<T>(T operation, Delivery delivery = Delivery.Reliable) where T : IOperation =>
        Send(writer.Operation(operation), delivery);

    /// <inheritdoc cref="Send{T}"/>
    public bool SendOperation(byte operationCode, ParameterTable? parameters, Delivery delivery = Delivery.Reliable) =>
        Send(writer.Operation(operationCode, parameters), delivery);

    /// <summary>
    /// Sends what is queued, waits a moment for it to arrive, and leaves. The listener hears of it in the next <see cref="Service"/>.
    /// </summary>
    public void Disconnect()
    {
        if (link == null)
            return;
        link.Flush();
        link.AwaitArrival(PatienceOnLeaving);
        if (link.Close())
            link.Received.Enqueue((null, false, StatusCode.Disconnect));
    }

    public void Dispose() => Drop();

    void Drop()
    {
        inbox.Close();
        inbox = new(int.MaxValue);
        link?.Close();
        link = null;
    }

    bool Send(ReadOnlySpan<byte> operation, Delivery delivery)
    {
        if (operation.IsEmpty)
            return false;
        if (!IsConnected)
        {
            Tell(DebugLevel.Warning, $"Operation {operation[1]} without a connection");
            return false;
        }
        link!.Queue(operation, delivery);
        return true;
    }

    /// <summary>Passes on the next message of the open package; false when it is used up.</summary>
    bool DispatchNext()
    {
        try
        {
            if (!inbox.TryNext(out var message))
                return false;
            if (message[0] == (byte)MessageKind.Event)
                listener.OnEvent(message[1], new MessageBody(message[2..]));
            else if (message[0] == (byte)MessageKind.Response && message.Length >= 4)
                listener.OnOperationResponse(message[1], BinaryPrimitives.ReadInt16LittleEndian(message[2..]),
                    new MessageBody(message[4..]));
            else
                throw new MalformedMessageException($"Unknown kind of message {message[0]}");
        }
        catch (MalformedMessageException exception)
        {
            Tell(DebugLevel.Error, "Unreadable message from the server: " + exception.Message);
        }
        return true;
    }

    void Tell(DebugLevel level, string message)
    {
        if (level <= DebugOut)
            listener.DebugReturn(level, message);
    }

    // The scheme that an address may have in front says nothing to us.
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

/// <summary>How a message travels.</summary>
public enum Delivery : byte
{
    /// <summary>Arrives, and in the order of sending.</summary>
    Reliable,

    /// <summary>May be lost; what was overtaken by a later one is dropped, so it never arrives out of order.</summary>
    Sequenced,
}

/// <summary>How much the connection tells through <see cref="IPeerListener.DebugReturn"/>.</summary>
public enum DebugLevel : byte
{
    Off = 0,
    Error = 1,
    Warning = 2,
    Info = 3,
    All = 5,
}
