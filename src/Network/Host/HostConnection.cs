using System.Collections.Concurrent;
using System.Net;
using System.Runtime.CompilerServices;
using LiteNetLib;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>Handles the operations of a client, one at a time.</summary>
public delegate void OperationHandler(byte code, MessageBody parameters);

/// <summary>
/// One client's connection on the server. It belongs to one thread at a time, which reads messages with <see cref="Receive"/>, processes
/// them, and sends with <see cref="Flush"/>. Nothing is sent in between, so changes can be saved before clients are notified.
/// </summary>
public sealed class HostConnection
{
    /// <summary>In bytes: a client with a larger backlog has stopped reading.</summary>
    const int MaxBacklog = 60_000_000;

    /// <summary>
    /// In bytes: with a larger backlog, the client's messages have to wait. So no client can make the server accumulate responses.
    /// </summary>
    const int MaxUnread = 4_000_000;

    /// <summary>Enough for a few ms on the fastest connection. Each packet is an object, and a world takes thousands of them.</summary>
    const int MaxPacketsInFlight = 256;

    /// <summary>
    /// In ms: time after which unacknowledged packets are sent again until the library has measured the round trip. That takes half a
    /// second, in which some clients join. The library's own value is 27 ms. So slow connections would receive each packet of the world
    /// dozens of times, and nothing else would get through to anybody behind the same router.
    /// </summary>
    const float InitialResendDelay = 500;

    /// <summary>
    /// In ms: clients with a longer round trip get additional time to answer a ping. The library only measures answers that arrive before
    /// the next ping, and otherwise assumes this interval of 500 ms. So it would repeat each packet before it can be acknowledged, which
    /// fills slow connections. On fast ones, a single lost ping doesn't raise the average above the limit.
    /// </summary>
    const int SlowRoundTrip = 450, AdditionalPingTime = 500;

    /// <summary>
    /// Packets without acknowledgment are sent again after this many round trips and additional ms, in which they may wait in routers. The
    /// library itself takes more than two round trips. All later positions wait for a lost packet, so the others stood still for a moment.
    /// </summary>
    const float ResendRoundTrips = 1.25f, ResendMargin = 50;

    /// <summary>In ms: processing time that a client can save up during a pause.</summary>
    const int MaxSavedTime = 10_000;

    /// <summary>
    /// In ms: maximum time for the messages of one client before the others continue, and for the last messages of a disconnected client.
    /// </summary>
    const int MaxReceiveTime = 50, MaxFinalReceiveTime = 1000;

    /// <summary>
    /// When memory is scarce, clients that use more than this many bytes must read at least that many within an interval in ms. A
    /// connection with 200 ms delay and 5% packet loss usually transfers five times as much, and rarely less than twice.
    /// </summary>
    const int LargeBacklog = 100_000, MinRead = 50_000, ReadCheckInterval = 3000;

    /// <summary>In bytes: memory that a packet uses, however small its content.</summary>
    const int MinPacketMemory = 1500;

    /// <summary>In bytes: clients that haven't joined only need to identify themselves.</summary>
    const int MaxFirstMessage = 10_000;

    [ThreadStatic]
    static MessageWriter? writer;

    readonly HostOptions options;
    readonly BufferBudget budget;
    readonly NetPeer peer;
    readonly PendingClient pendingClient;
    readonly SendBuffer reliable;
    readonly SendBuffer sequenced;
    readonly DeliveryMonitor deliveries = new();
    readonly ConcurrentQueue<(NetPacketReader Packet, bool IsReliable)> received = new();
    ReceiveBuffer receiveBuffer = new(MaxFirstMessage);
    DisconnectCause? ending;
    bool hasEnded;
    double receivingSince;
    float timeSincePing;

    int taken;

    // The values at the last check.
    int unreadBefore;
    long progressBefore;
    double lastReadCheck;

    // Only the connection's own threads use the first two, and set the flags.
    TokenBucket packets;
    TokenBucket bytes;
    TokenBucket messages;
    volatile bool isGone;
    volatile bool isLost;
    volatile bool hasSentTooMuch;

    internal HostConnection(NetPeer peer, PendingClient pendingClient, HostOptions options, BufferBudget budget)
    {
        (this.peer, this.pendingClient, this.options, this.budget) = (peer, pendingClient, options, budget);
        reliable = new SendBuffer(peer) { MaxUnderWay = MaxPacketsInFlight, Window = new(peer) };
        sequenced = new SendBuffer(peer, reliable);
        ResendDelay(peer) = InitialResendDelay;
        Arrivals = new PacketSequencer((packet, isReliable) => received.Enqueue((packet, isReliable)));
        packets = new TokenBucket(new(options.MessagesPerSecond, options.MessagesPerSecond * options.BurstSeconds));
        bytes = new TokenBucket(new(options.BytesPerSecond, options.BytesPerSecond * options.BurstSeconds));
        messages = packets;
    }

    public IPEndPoint RemoteEndPoint => peer;

    /// <summary>Milliseconds since the last packet from the client, including keep-alives.</summary>
    public int IdleMilliseconds => (int)peer.TimeSinceLastPacket;

    /// <summary>Whether the connection has ended without the player's intention.</summary>
    public bool HasFailed => isLost || ending == DisconnectCause.ServerTimeout;

    /// <summary>Marks the client as joined: it no longer counts as a new client, and may send larger messages.</summary>
    public void Welcome()
    {
        pendingClient.IsWelcome = true;
        receiveBuffer.MaxSize = options.MaxMessageSize;
    }

    /// <summary>
    /// Handles all received messages, unless the client has too many unread responses or exceeds its share of processing time. Returns
    /// false if these were the last ones, because the client has disconnected or was kicked.
    /// </summary>
    public bool Receive(OperationHandler handle)
    {
        // Checked first, so that messages from before the disconnection are still handled.
        bool isLast = isGone;
        receivingSince = ServerClock.LocalMilliseconds;
        int left = received.Count;
        while (MayReceive(isLast) && (receiveBuffer.IsOpen || left-- > 0 && TryOpenNext()))
            ReadPacket(handle, isLast);
        if (hasSentTooMuch || !MayReceive(isLast) && received.Count > options.MessagesPerSecond * options.BurstSeconds)
            Disconnect(DisconnectCause.Logic);
        if (ending != null)
            receiveBuffer.Close();
        if (isLast)
            ReleaseMemory();
        return !hasEnded && !isLast;
    }

    /// <summary>Reserves memory for messages of the given total size.</summary>
    public void Expect(int bytes)
    {
        reliable.Expect(bytes);
        UpdateTakenMemory();
    }

    public void Send<T>(T message, Delivery delivery = Delivery.Reliable) where T : IEvent =>
        Send(GetWriter(options).Event(message), delivery);

    /// <summary>Responds to an operation.</summary>
    public void Answer<T, TAnswer>(short returnCode, TAnswer answer) where T : IOperation<TAnswer> where TAnswer : class =>
        Send(GetWriter(options).Response(MessageCode<T>.Value, returnCode, answer), Delivery.Reliable);

    public void Answer(byte operationCode, short returnCode, ParameterTable? parameters = null) =>
        Send(GetWriter(options).Response(operationCode, returnCode, parameters), Delivery.Reliable);

    /// <summary>
    /// Charges the client for work that it causes for the server or for other clients. If it causes more than there is time for, its next
    /// messages are delayed, so it never gets more than its share.
    /// </summary>
    /// <param name="milliseconds">Processing time.</param>
    public void ChargeTime(double milliseconds) =>
        ThrottledUntil = Math.Max(ThrottledUntil, ServerClock.LocalMilliseconds - MaxSavedTime) + milliseconds;

    /// <summary>The client is throttled until then, in ms of this machine's clock. Rejoining clients keep the value.</summary>
    public double ThrottledUntil { get; set; }

    /// <summary>Queues a message that <see cref="NetworkHost.Write"/> has written.</summary>
    public void Send(ReadOnlySpan<byte> message, Delivery delivery)
    {
        if (ending != null || message.IsEmpty)
            return;
        (delivery == Delivery.Reliable ? reliable : sequenced).Add(message);
        if (reliable.Waiting <= MaxBacklog)
            return;
        reliable.Clear();
        Disconnect(DisconnectCause.ServerTimeout);
    }

    /// <summary>Ends the connection after sending all queued messages.</summary>
    public void Disconnect(DisconnectCause cause) => ending ??= cause;

    /// <summary>Ends the connection immediately and discards unsent messages, because they are no longer true.</summary>
    public void Abort(DisconnectCause cause)
    {
        reliable.Clear();
        sequenced.Clear();
        Disconnect(cause);
        Flush();
    }

    /// <summary>Sends all queued messages.</summary>
    public void Flush()
    {
        ExtendPingTime();
        HastenResending();
        reliable.Flush();
        sequenced.Flush();
        UpdateTakenMemory();
        DisconnectIfNotReading();
        if (deliveries.IsStuck(reliable.BytesSent, reliable.Waiting > 0, options.DisconnectTimeout))
            Disconnect(DisconnectCause.ServerTimeout);
        if (ending is not { } cause)
            return;
        peer.Disconnect([(byte)cause]);
        hasEnded = true;
        ReleaseMemory();
    }

    /// <summary>The current thread's writer. Several hosts may share it.</summary>
    internal static MessageWriter GetWriter(HostOptions options)
    {
        writer ??= new();
        writer.UsesExtensions = options.UsesExtensions;
        return writer;
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_resendDelay")]
    static extern ref float ResendDelay(LiteNetPeer peer);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_pingSendTimer")]
    static extern ref float TimeSincePing(LiteNetPeer peer);

    void ExtendPingTime()
    {
        ref float time = ref TimeSincePing(peer);
        // A new ping has been sent.
        if (time < timeSincePing && peer.RoundTripTime > SlowRoundTrip)
            time -= AdditionalPingTime;
        timeSincePing = time;
    }

    void HastenResending()
    {
        // Longer round trips aren't measured exactly.
        if (peer.RoundTripTime is > 0 and <= SlowRoundTrip and var roundTrip)
            ResendDelay(peer) = Math.Min(ResendDelay(peer), ResendRoundTrips * roundTrip + ResendMargin);
    }

    void UpdateTakenMemory() => Take(reliable.Size + sequenced.Size + UnprocessedBytes);

    int UnprocessedBytes => receiveBuffer.Size + received.Count * MinPacketMemory;

    /// <summary>
    /// Disconnects clients that use much memory and read almost nothing. A slow server isn't their fault: new data doesn't count against
    /// clients that read, and unprocessed messages only count if the client is throttled.
    /// </summary>
    void DisconnectIfNotReading()
    {
        double now = ServerClock.LocalMilliseconds;
        if (now - lastReadCheck < ReadCheckInterval)
            return;
        int unprocessed = ThrottledUntil > now ? UnprocessedBytes : 0;
        int unread = reliable.Waiting + unprocessed;
        long progress = reliable.BytesSent - unprocessed;
        if (budget.IsTight && Math.Min(unread, unreadBefore) > LargeBacklog && progress - progressBefore < MinRead)
        {
            reliable.Clear();
            Disconnect(DisconnectCause.ServerTimeout);
        }
        (unreadBefore, progressBefore, lastReadCheck) = (unread, progress, now);
    }

    void ReleaseMemory()
    {
        reliable.Clear();
        sequenced.Clear();
        Take(0);
    }

    void Take(int bytes)
    {
        budget.Take(bytes - taken);
        taken = bytes;
    }

    bool MayReceive(bool isLast)
    {
        double now = ServerClock.LocalMilliseconds;
        return ending == null && now - receivingSince < (isLast ? MaxFinalReceiveTime : MaxReceiveTime)
            && (isLast || reliable.Waiting < MaxUnread && ThrottledUntil <= now);
    }

    bool TryOpenNext()
    {
        if (!received.TryDequeue(out var next))
            return false;
        receiveBuffer.Open(next.Packet, next.IsReliable);
        return true;
    }

    /// <summary>Disconnects clients that send anything that the game's client never would.</summary>
    void ReadPacket(OperationHandler handle, bool isLast)
    {
        try
        {
            while (MayReceive(isLast) && receiveBuffer.TryNext(out var message))
            {
                if (message[0] != (byte)MessageKind.Operation || !messages.Take(TimeProvider.System))
                    Disconnect(DisconnectCause.Logic);
                else
                    handle(message[1], new MessageBody(message[2..]));
            }
        }
        catch (MalformedMessageException)
        {
            Disconnect(DisconnectCause.Logic);
        }
    }

    // Only the connection's own threads use the following members.

    internal PacketSequencer Arrivals { get; }

    internal bool Admits(int size, DeliveryMethod method)
    {
        if (hasSentTooMuch || packets.Take(TimeProvider.System) & bytes.Take(TimeProvider.System, size))
            return !hasSentTooMuch;
        // Sequenced packets may be lost, but a missing reliable one ends the connection.
        hasSentTooMuch = method == DeliveryMethod.ReliableOrdered;
        return false;
    }

    /// <param name="hasFailed">Whether nobody has ended the connection.</param>
    internal void MarkGone(bool hasFailed) => (isLost, isGone) = (hasFailed, true);
}

/// <summary>Why the server ends a connection. The client receives the status with the same name.</summary>
public enum DisconnectCause : byte
{
    ServerTimeout = 1,
    UserLimit = 2,
    Logic = 3,
    Unknown = 4,
    DiskFull = 5,

    /// <summary>The player has joined again with another client.</summary>
    JoinedElsewhere = 6,

    ServerStopped = 7,
}
