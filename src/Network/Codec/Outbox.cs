using System.Buffers;
using System.Buffers.Binary;
using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Collects messages for one receiver until they are sent, as many as fit into each package. Each message has its length in front of it;
/// one that is larger than a package begins one and goes on in the next.
/// </summary>
sealed class Outbox
{
    const int Kept = 10_000;

    // The library sends almost full packets immediately, but collects smaller ones until its next update. Unreliable packets that are
    // overtaken like that are dropped by the receiver. With this many bytes left free, the library collects all of them, in order.
    const int FreeBytes = 24;

    readonly NetPeer peer;
    readonly DeliveryMethod method;
    readonly Outbox? reliable;
    readonly int headSize;
    readonly int largestPackage;

    /// <summary>The sizes of the packages that are full.</summary>
    readonly Queue<int> full = new();

    // What waits lies between start and end; the last package begins at open.
    byte[] buffer = [];
    int start;
    int open;
    int end;

    /// <summary>For messages that arrive.</summary>
    public Outbox(NetPeer peer) : this(peer, DeliveryMethod.ReliableOrdered)
    {
    }

    /// <summary>For messages that may be lost. They never overtake what was put into the other one before them.</summary>
    public Outbox(NetPeer peer, Outbox reliable) : this(peer, DeliveryMethod.Sequenced)
    {
        this.reliable = reliable;
        headSize = Arrivals.HeadSize;
    }

    Outbox(NetPeer peer, DeliveryMethod method)
    {
        (this.peer, this.method) = (peer, method);
        largestPackage = peer.GetMaxSinglePacketSize(method) - (method == DeliveryMethod.Sequenced ? FreeBytes : 0);
    }

    /// <summary>Comes back to the manager's listener for each package that has arrived, if it is set.</summary>
    public object? Receipt { get; init; }

    /// <summary>
    /// How many packages may be under way. What is beyond that waits here, in one piece, for the next <see cref="Flush"/>.
    /// </summary>
    public int MostUnderWay { get; init; } = int.MaxValue;

    /// <summary>How many bytes wait here.</summary>
    public int Waiting => end - start;

    /// <summary>How many bytes of memory that takes.</summary>
    public int Size => buffer.Length;

    /// <summary>Wraps around.</summary>
    public uint PackagesSent { get; private set; }

    public void Add(ReadOnlySpan<byte> message)
    {
        Span<byte> prefix = stackalloc byte[5];
        prefix = prefix[..WriteCount(prefix, message.Length)];
        int size = prefix.Length + message.Length;
        if (headSize + size > largestPackage && reliable != null)
        {
            // Nothing can go on in a next package that may be lost.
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

    /// <summary>Messages of so many bytes in all come next.</summary>
    public void Expect(int bytes) => MakeRoom(bytes + bytes / 100);

    /// <summary>Whether there was something to send.</summary>
    public bool Flush()
    {
        if (end == start)
            return false;
        Close();
        reliable?.Flush();
        int room = MostUnderWay == int.MaxValue ? MostUnderWay : MostUnderWay - peer.GetPacketsCountInReliableQueue(0, true);
        for (; room > 0 && full.TryDequeue(out int size); room--)
        {
            var package = buffer.AsSpan(start, size);
            if (reliable != null)
                BinaryPrimitives.WriteUInt32LittleEndian(package, reliable.PackagesSent + (uint)reliable.full.Count);
            Send(package);
            start += size;
        }
        if (end == start)
            Clear();
        else if (buffer.Length > Kept && Waiting < buffer.Length / 4)
            MoveTo(ArrayPool<byte>.Shared.Rent(2 * Waiting));
        return true;
    }

    /// <summary>Forgets what hasn't been sent.</summary>
    public void Clear()
    {
        full.Clear();
        start = open = end = 0;
        // Whole worlds go through here once.
        if (buffer.Length > Kept)
            GiveBack([]);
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
            GiveBack(next);
    }

    /// <summary>The next who needs as much gets it: the collector would take its time with such large pieces.</summary>
    void GiveBack(byte[] next)
    {
        if (buffer.Length > 0)
            ArrayPool<byte>.Shared.Return(buffer);
        buffer = next;
    }

    void Send(ReadOnlySpan<byte> package)
    {
        if (Receipt is null)
            peer.Send(package, method);
        else
            peer.SendWithDeliveryEvent(package, 0, method, Receipt);
        PackagesSent++;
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
