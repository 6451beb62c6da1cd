using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Collects messages for one receiver and sends as many as fit together in one package. Each message has its length in
/// front of it.
/// </summary>
sealed class Outbox(NetPeer peer, DeliveryMethod method)
{
    readonly byte[] buffer = new byte[peer.GetMaxSinglePacketSize(method)];
    int length;

    public void Add(ReadOnlySpan<byte> message)
    {
        Span<byte> prefix = stackalloc byte[5];
        prefix = prefix[..WriteCount(prefix, message.Length)];
        int size = prefix.Length + message.Length;
        if (length + size > buffer.Length)
            Flush();
        if (size > buffer.Length)
        {
            SendAlone(prefix, message, size);
            return;
        }
        prefix.CopyTo(buffer.AsSpan(length));
        message.CopyTo(buffer.AsSpan(length + prefix.Length));
        length += size;
    }

    /// <summary>Whether there was something to send.</summary>
    public bool Flush()
    {
        if (length == 0)
            return false;
        peer.Send(buffer.AsSpan(0, length), method);
        length = 0;
        return true;
    }

    // Only reliable packages can be sent in pieces, so a large message goes that way whatever was asked for.
    void SendAlone(ReadOnlySpan<byte> prefix, ReadOnlySpan<byte> message, int size)
    {
        byte[] whole = new byte[size];
        prefix.CopyTo(whole);
        message.CopyTo(whole.AsSpan(prefix.Length));
        peer.Send(whole, DeliveryMethod.ReliableOrdered);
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
