using System.Buffers;
using System.Buffers.Binary;
using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Collects messages for one receiver until they are sent, and puts as many as possible into each packet. Each message follows its length.
/// A message that is larger than a packet starts a new one and continues in the next.
/// </summary>
sealed class SendBuffer
{
    const int MaxRetainedSize = 10_000;

    // The library sends almost full packets immediately, but collects smaller ones until its next update. Unreliable packets that are
    // overtaken like that are dropped by the receiver. With this many bytes left free, the library collects all of them, in order.
    const int FreeBytes = 24;

    /// <summary>In bytes: with fewer unsent ones, as usual during the game, <see cref="Window"/> doesn't delay them.</summary>
    const int MinBacklog = 8000;

    readonly NetPeer peer;
    readonly DeliveryMethod method;
    readonly SendBuffer? reliable;
    readonly int headSize;
    readonly int largestPackage;

    /// <summary>The sizes of all completed packets.</summary>
    readonly Queue<int> full = new();

    // Unsent data is between start and end. The last packet starts at open.
    byte[] buffer = [];
    int start;
    int open;
    int end;

    /// <summary>For reliable messages.</summary>
    public SendBuffer(NetPeer peer) : this(peer, DeliveryMethod.ReliableOrdered)
    {
    }

    /// <summary>For messages that may be lost. They never overtake reliable messages that were added before them.</summary>
    public SendBuffer(NetPeer peer, SendBuffer reliable) : this(peer, DeliveryMethod.Sequenced)
    {
        this.reliable = reliable;
        headSize = PacketSequencer.HeadSize;
    }

    SendBuffer(NetPeer peer, DeliveryMethod method)
    {
        (this.peer, this.method) = (peer, method);
        largestPackage = peer.GetMaxSinglePacketSize(method) - (method == DeliveryMethod.Sequenced ? FreeBytes : 0);
    }

    /// <summary>If set, passed to the manager's listener for each packet that has arrived.</summary>
    public object? Receipt { get; init; }

    /// <summary>Maximum number of unacknowledged packets. All others wait here, in one buffer, for the next <see cref="Flush"/>.</summary>
    public int MaxUnderWay { get; init; } = int.MaxValue;

    /// <summary>Also limits the large packets under way while much is waiting, depending on the connection.</summary>
    public SendWindow? Window { get; init; }

    /// <summary>Number of unsent bytes.</summary>
    public int Waiting => end - start;

    /// <summary>Used memory in bytes.</summary>
    public int Size => buffer.Length;

    /// <summary>Wraps around.</summary>
    public uint PackagesSent { get; private set; }

    /// <summary>With <see cref="MaxUnderWay"/>, this only grows while the receiver reads.</summary>
    public long BytesSent { get; private set; }

    public void Add(ReadOnlySpan<byte> message)
    {
        Span<byte> prefix = stackalloc byte[5];
        prefix = prefix[..WriteCount(prefix, message.Length)];
        int size = prefix.Length + message.Length;
        if (headSize + size > largestPackage && reliable != null)
        {
            // Messages in unreliable packets can't continue in the next one.
            reliable.Add(message);
            return;
        }
        if (end - open + size > largestPackage)
            Close();
        MakeRoom(headSize + size);
        if (end == open)
            end += headSize;
        prefix.CopyTo(buffer.AsSpan(end));
        message.CopyTo(buffer.AsSpan(end + prefix.Length));
        end += size;
        for (; end - open > largestPackage; open += largestPackage)
            full.Enqueue(largestPackage);
    }

    /// <summary>Reserves memory for messages of the given total size.</summary>
    public void Expect(int bytes) => MakeRoom(bytes + bytes / 100);

    /// <summary>Returns false if there was nothing to send.</summary>
    public bool Flush()
    {
        if (end == start)
            return false;
        Close();
        reliable?.Flush();
        int room = MaxUnderWay == int.MaxValue ? MaxUnderWay : MaxUnderWay - peer.GetPacketsCountInReliableQueue(0, true);
        // While the library changes the receiver's address, it would drop the packets.
        for (; room > 0 && peer.ConnectionState != ConnectionState.EndPointChange && full.TryPeek(out int size); room--)
        {
            object? receipt = Receipt;
            if (Window != null && Waiting > MinBacklog && size > largestPackage / 2 && (receipt = Window.TryAdd()) == null)
                break;
            full.Dequeue();
            var packet = buffer.AsSpan(start, size);
            if (reliable != null)
                BinaryPrimitives.WriteUInt32LittleEndian(packet, reliable.PackagesSent + (uint)reliable.full.Count);
            Send(packet, receipt);
            start += size;
        }
        if (end == start)
            Clear();
        else if (buffer.Length > MaxRetainedSize && Waiting < buffer.Length / 4)
            MoveTo(ArrayPool<byte>.Shared.Rent(2 * Waiting));
        return true;
    }

    /// <summary>Discards all unsent messages.</summary>
    public void Clear()
    {
        full.Clear();
        start = open = end = 0;
        // A whole world needs a large buffer, but only once.
        if (buffer.Length > MaxRetainedSize)
            ReplaceBuffer([]);
    }

    void Close()
    {
        if (end > open)
            full.Enqueue(end - open);
        open = end;
    }

    void MakeRoom(int size)
    {
        if (end + size <= buffer.Length)
            return;
        MoveTo(Waiting + size <= buffer.Length / 2 ? buffer : ArrayPool<byte>.Shared.Rent(Math.Max(2 * buffer.Length, Waiting + size)));
    }

    void MoveTo(byte[] next)
    {
        int waiting = Waiting;
        buffer.AsSpan(start, waiting).CopyTo(next);
        (open, end, start) = (open - start, waiting, 0);
        if (next != buffer)
            ReplaceBuffer(next);
    }

    /// <summary>Returns the old buffer to the shared pool, because garbage collection of such large arrays is slow.</summary>
    void ReplaceBuffer(byte[] next)
    {
        if (buffer.Length > 0)
            ArrayPool<byte>.Shared.Return(buffer);
        buffer = next;
    }

    void Send(ReadOnlySpan<byte> packet, object? receipt)
    {
        if (receipt is null)
            peer.Send(packet, method);
        else
            peer.SendWithDeliveryEvent(packet, 0, method, receipt);
        PackagesSent++;
        BytesSent += packet.Length;
    }

    static int WriteCount(Span<byte> target, int count)
    {
        int size = 0;
        for (uint rest = (uint)count; ; rest >>= 7)
        {
            target[size++] = (byte)(rest >= 0x80 ? rest | 0x80 : rest);
            if (rest < 0x80)
                return size;
        }
    }
}
