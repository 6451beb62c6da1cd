using System.Collections.Concurrent;
using System.Net;
using LiteNetLib;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>Hears the operations of a client, one after the other.</summary>
public delegate void OperationHandler(byte code, MessageBody parameters);

/// <summary>
/// One client as the server sees it. It belongs to one thread at a time, which hears it with <see cref="Receive"/>, does its work, and
/// sends with <see cref="Flush"/>. Nothing leaves in between, so that things can be on disk before anybody is told that they are there.
/// </summary>
public sealed class HostConnection
{
    // A client for which so much waits has stopped reading.
    const int LargestBacklog = 60_000_000;

    // Who has so much to read first is heard on afterwards: so nobody lets the server pile up answers.
    const int MostUnread = 4_000_000;

    // Some ms' worth on the quickest line. Each is an object of its own, and a world goes out in thousands.
    const int MostPackagesUnderWay = 256;

    // In ms: so much of what it occupies a client has saved up after a pause.
    const int Saved = 10_000;

    // In ms: so long the others wait while one is heard, and while somebody who has gone is heard to the end.
    const int LongestHearing = 50, LongestFarewell = 1000;

    // Where room gets scarce, whoever takes so many bytes of it has to let go of some in so many ms. A line of 200 ms that loses one package
    // in twenty carries five times as much, and hardly ever less than twice.
    const int Much = 100_000, LeastRead = 50_000, ReadingTime = 3000;

    // What a package takes however little is in it.
    const int PackageSize = 1500;

    // A stranger has nothing to say but who he is.
    const int LargestFirstMessage = 10_000;

    [ThreadStatic]
    static MessageWriter? writer;

    readonly HostOptions options;
    readonly Storeroom storeroom;
    readonly NetPeer peer;
    readonly Newcomer newcomer;
    readonly Outbox reliable;
    readonly Outbox sequenced;
    readonly ConcurrentQueue<(NetPacketReader Package, bool IsReliable)> received = new();
    Inbox inbox = new(LargestFirstMessage);
    DisconnectCause? ending;
    bool hasEnded;
    double heardSince;

    // What it takes of the storeroom, and what hadn't been read or heard when that was last looked at.
    int taken, unreadBefore;
    double lookedAt;

    // The first two belong to the connection's own threads, as does the setting of the flags.
    Allowance packages;
    Allowance bytes;
    Allowance messages;
    volatile bool isGone;
    volatile bool hasSentTooMuch;

    internal HostConnection(NetPeer peer, Newcomer newcomer, HostOptions options, Storeroom storeroom)
    {
        (this.peer, this.newcomer, this.options, this.storeroom) = (peer, newcomer, options, storeroom);
        reliable = new Outbox(peer) { MostUnderWay = MostPackagesUnderWay };
        sequenced = new Outbox(peer, reliable);
        Arrivals = new Arrivals((package, isReliable) => received.Enqueue((package, isReliable)));
        packages = new Allowance(new(options.MessagesPerSecond, options.MessagesPerSecond * options.BurstSeconds));
        bytes = new Allowance(new(options.BytesPerSecond, options.BytesPerSecond * options.BurstSeconds));
        messages = packages;
    }

    public IPEndPoint RemoteEndPoint => peer;

    /// <summary>For how many ms nothing has come from there, not even a sign of life.</summary>
    public int Silence => (int)peer.TimeSinceLastPacket;

    public int RoundTripTime => peer.RoundTripTime;

    /// <summary>The client has said who it is: it no longer takes up a newcomer's place, and may send larger messages.</summary>
    public void Welcome()
    {
        newcomer.IsWelcome = true;
        inbox.Largest = options.LargestMessage;
    }

    /// <summary>
    /// Calls back with everything that has arrived, as long as the client has read its answers and isn't more than others can bear. False
    /// when that was the last: the client is gone, or was sent away.
    /// </summary>
    public bool Receive(OperationHandler handle)
    {
        // Looked up first: what came before the end is still heard.
        bool isLast = isGone;
        heardSince = ServerClock.LocalMilliseconds;
        int left = received.Count;
        while (IsHeard(isLast) && (inbox.IsOpen || left-- > 0 && TryOpenNext()))
            ReadPackage(handle, isLast);
        if (hasSentTooMuch || !IsHeard(isLast) && received.Count > options.MessagesPerSecond * options.BurstSeconds)
            Disconnect(DisconnectCause.Logic);
        if (ending != null)
            inbox.Close();
        if (isLast)
            GiveBack();
        return !hasEnded && !isLast;
    }

    /// <summary>Messages of so many bytes in all are about to be sent.</summary>
    public void Expect(int bytes)
    {
        reliable.Expect(bytes);
        CountTaken();
    }

    public void Send<T>(T message, Delivery delivery = Delivery.Reliable) where T : IEvent =>
        Send(GetWriter(options).Event(message), delivery);

    /// <summary>Answers an operation with what belongs to its answer.</summary>
    public void Answer<T, TAnswer>(short returnCode, TAnswer answer) where T : IOperation<TAnswer> where TAnswer : class =>
        Send(GetWriter(options).Response(MessageCode<T>.Value, returnCode, answer), Delivery.Reliable);

    public void Answer(byte operationCode, short returnCode, ParameterTable? parameters = null) =>
        Send(GetWriter(options).Response(operationCode, returnCode, parameters), Delivery.Reliable);

    /// <summary>
    /// The client has made work: others have to wait, or to read. Whoever makes more of it than there is time for is heard on later, and so
    /// never has more than his share.
    /// </summary>
    /// <param name="milliseconds">Of his time.</param>
    public void Occupy(double milliseconds) =>
        OccupiedUntil = Math.Max(OccupiedUntil, ServerClock.LocalMilliseconds - Saved) + milliseconds;

    /// <summary>By the clock of this machine, in ms. Who comes back goes on with it.</summary>
    public double OccupiedUntil { get; set; }

    /// <summary>Queues a message that <see cref="NetworkHost.Write"/> has written.</summary>
    public void Send(ReadOnlySpan<byte> message, Delivery delivery)
    {
        if (ending != null || message.IsEmpty)
            return;
        (delivery == Delivery.Reliable ? reliable : sequenced).Add(message);
        if (reliable.Waiting <= LargestBacklog)
            return;
        reliable.Clear();
        Disconnect(DisconnectCause.ServerTimeout);
    }

    /// <summary>Ends the connection as soon as what was said before has been sent.</summary>
    public void Disconnect(DisconnectCause cause) => ending ??= cause;

    /// <summary>Ends the connection at once: what hasn't been sent is no longer true.</summary>
    public void Abort(DisconnectCause cause)
    {
        reliable.Clear();
        sequenced.Clear();
        Disconnect(cause);
        Flush();
    }

    /// <summary>Sends everything that is queued.</summary>
    public void Flush()
    {
        reliable.Flush();
        sequenced.Flush();
        CountTaken();
        SeeWhetherReads();
        if (ending is not { } cause)
            return;
        peer.Disconnect([(byte)cause]);
        hasEnded = true;
        GiveBack();
    }

    /// <summary>The writer of the current thread, which several hosts may share.</summary>
    internal static MessageWriter GetWriter(HostOptions options)
    {
        writer ??= new();
        writer.UsesExtensions = options.UsesExtensions;
        return writer;
    }

    void CountTaken() => Take(reliable.Size + sequenced.Size + Unheard);

    int Unheard => inbox.Size + received.Count * PackageSize;

    void SeeWhetherReads()
    {
        int unread = reliable.Waiting + Unheard;
        double now = ServerClock.LocalMilliseconds;
        if (now - lookedAt < ReadingTime)
            return;
        if (storeroom.IsTight && Math.Min(unread, unreadBefore) > Much && unread > unreadBefore - LeastRead)
        {
            reliable.Clear();
            Disconnect(DisconnectCause.ServerTimeout);
        }
        (unreadBefore, lookedAt) = (unread, now);
    }

    void GiveBack()
    {
        reliable.Clear();
        sequenced.Clear();
        Take(0);
    }

    void Take(int bytes)
    {
        storeroom.Take(bytes - taken);
        taken = bytes;
    }

    bool IsHeard(bool isLast)
    {
        double now = ServerClock.LocalMilliseconds;
        return ending == null && now - heardSince < (isLast ? LongestFarewell : LongestHearing)
            && (isLast || reliable.Waiting < MostUnread && OccupiedUntil <= now);
    }

    bool TryOpenNext()
    {
        if (!received.TryDequeue(out var next))
            return false;
        inbox.Open(next.Package, next.IsReliable);
        return true;
    }

    // Whoever sends what our client never would has no claim to be heard further.
    void ReadPackage(OperationHandler handle, bool isLast)
    {
        try
        {
            while (IsHeard(isLast) && inbox.TryNext(out var message))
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

    // What follows belongs to the connection's own threads.

    internal Arrivals Arrivals { get; }

    internal bool Admits(int size, DeliveryMethod method)
    {
        if (hasSentTooMuch || packages.Take(TimeProvider.System) & bytes.Take(TimeProvider.System, size))
            return !hasSentTooMuch;
        // What may be lost is simply lost; a gap in the rest ends the connection.
        hasSentTooMuch = method == DeliveryMethod.ReliableOrdered;
        return false;
    }

    internal void MarkGone() => isGone = true;
}

/// <summary>Why the server ends a connection; the client hears the status of the same name.</summary>
public enum DisconnectCause : byte
{
    ServerTimeout = 1,
    UserLimit = 2,
    Logic = 3,
    Unknown = 4,
    DiskFull = 5,
}
