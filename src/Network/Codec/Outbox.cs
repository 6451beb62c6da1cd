using System.Buffers.Binary;
using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Collects messages for one receiver and sends as many as fit together in one package. Each message has its length in
/// front of it.
/// </summary>
sealed class Outbox
{
    readonly NetPeer peer;
    readonly DeliveryMethod method;
    readonly Outbox? reliable;
    readonly byte[] buffer;
    readonly int headSize;
    int length;

    /// <summary>For messages that arrive.</summary>
    public Outbox(NetPeer peer) : this(peer, DeliveryMethod.ReliableOrdered)
    {
    }

    /// <summary>For messages that may be lost. They never overtake what was put into the other one before them.</summary>
    public Outbox(NetPeer peer, Outbox reliable) : this(peer, DeliveryMethod.Sequenced)
    {
        this.reliable = reliable;
        length = headSize = Arrivals.HeadSize;
    }

    Outbox(NetPeer peer, DeliveryMethod method)
    {
        this.peer = peer;
        this.method = method;
        buffer = new byte[peer.GetMaxSinglePacketSize(method)];
    }

    /// <summary>Comes back to the manager's listener for each package that has arrived, if it is set.</summary>
    public object? Receipt { get; init; }

    /// <summary>Wraps around.</summary>
    public ushort PackagesSent { get; private set; }

    public void Add(ReadOnlySpan<byte> message)
    {
        Span<byte> prefix = stackalloc byte[5];
        prefix = prefix[..WriteCount(prefix, message.Length)];
        int size = prefix.Length + message.Length;
        if (length + size > buffer.Length)
            Flush();
        if (length + size > buffer.Length)
        {
            SendAlone(prefix, message);
            return;
        }
        prefix.CopyTo(buffer.AsSpan(length));
        message.CopyTo(buffer.AsSpan(length + prefix.Length));
        length += size;
    }

    /// <summary>Whether there was something to send.</summary>
    public bool Flush()
    {
        if (length == headSize)
            return false;
        if (reliable != null)
        {
            reliable.Flush();
            BinaryPrimitives.WriteUInt16LittleEndian(buffer, reliable.PackagesSent);
        }
        Send(buffer.AsSpan(0, length));
        length = headSize;
        return true;
    }

    // Only reliable packages can be sent in pieces, so a large message goes that way whatever was asked for.
    void SendAlone(ReadOnlySpan<byte> prefix, ReadOnlySpan<byte> message)
    {
        if (reliable != null)
        {
            reliable.Add(message);
            return;
        }
        byte[] whole = new byte[prefix.Length + message.Length];
        prefix.CopyTo(whole);
        message.CopyTo(whole.AsSpan(prefix.Length));
        Send(whole);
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
