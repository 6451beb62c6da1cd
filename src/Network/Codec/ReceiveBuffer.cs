using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Splits received packets into messages. It remembers its position, so the handler of one message can read the next ones itself, in order.
/// </summary>
/// <param name="largest">Maximum length of a message in bytes.</param>
struct ReceiveBuffer(int largest)
{
    NetPacketReader? packet;
    bool isReliable;

    /// <summary>The received part of a message that is larger than a packet, and its full length.</summary>
    byte[] incomplete = [];
    int receivedSize;
    int expectedSize;

    /// <summary>Maximum length of a message in bytes.</summary>
    public int MaxSize { readonly get; set; } = largest;

    /// <summary>Memory used by an incomplete message, in bytes.</summary>
    public readonly int Size => incomplete.Length;

    /// <summary>Whether the open packet may contain more messages.</summary>
    public readonly bool IsOpen => packet != null;

    /// <param name="isReliable">Whether the packet is reliable. Only then can a message continue in the next packet.</param>
    public void Open(NetPacketReader received, bool isReliable) => (packet, this.isReliable) = (received, isReliable);

    /// <summary>Reads the next message of the open packet. If there is none, closes the packet and returns false.</summary>
    public bool TryNext(out ReadOnlySpan<byte> message)
    {
        message = default;
        if (expectedSize == 0 && incomplete.Length > 0)
            incomplete = [];
        if (packet == null)
            return false;
        if (packet.AvailableBytes == 0)
        {
            Close();
            return false;
        }
        if (isReliable && expectedSize > 0)
            return TryContinue(out message);

        ReadOnlySpan<byte> rest = packet.RawData.AsSpan(packet.Position, packet.AvailableBytes);
        int before = rest.Length;
        int size;
        try
        {
            size = MessageReader.ReadCount(ref rest);
            if (size < 3 || size > MaxSize || size > rest.Length && !isReliable)
                throw new MalformedMessageException($"Invalid message length {size}");
        }
        catch (MalformedMessageException)
        {
            // Without a valid length, the start of the next message is unknown.
            Close();
            throw;
        }
        packet.SkipBytes(before - rest.Length);
        if (size > rest.Length)
        {
            expectedSize = size;
            return TryContinue(out message);
        }
        message = rest[..size];
        packet.SkipBytes(size);
        return true;
    }

    /// <summary>Returns the packet to its pool. Spans into it become invalid.</summary>
    public void Close()
    {
        packet?.Recycle();
        packet = null;
    }

    bool TryContinue(out ReadOnlySpan<byte> message)
    {
        int part = Math.Min(expectedSize - receivedSize, packet!.AvailableBytes);
        // Grows with the received data, not with the announced size.
        if (incomplete.Length < receivedSize + part)
            Array.Resize(ref incomplete, Math.Min(expectedSize, 2 * (receivedSize + part)));
        packet.RawData.AsSpan(packet.Position, part).CopyTo(incomplete.AsSpan(receivedSize));
        packet.SkipBytes(part);
        receivedSize += part;
        message = incomplete.AsSpan(0, receivedSize);
        if (receivedSize < expectedSize)
        {
            Close();
            return false;
        }
        receivedSize = expectedSize = 0;
        return true;
    }
}
