using System.Buffers.Binary;
using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Puts received packets in order. Each sequenced packet states how many reliable packets were sent before it, and waits until these have
/// arrived. So a client never receives the position of an object before the object itself.
/// </summary>
/// <param name="onPacket">Receives each packet, and whether it is reliable.</param>
sealed class PacketSequencer(Action<NetPacketReader, bool> onPacket)
{
    public const int HeadSize = sizeof(uint);

    // Enough for a few seconds.
    const int MaxWaiting = 100;

    readonly Queue<(uint After, NetPacketReader Packet)> waiting = new();
    uint reliableCount;

    public void Add(NetPacketReader packet, DeliveryMethod method)
    {
        if (method == DeliveryMethod.ReliableOrdered)
        {
            reliableCount++;
            onPacket(packet, true);
        }
        else if (method != DeliveryMethod.Sequenced || packet.AvailableBytes < HeadSize || waiting.Count == MaxWaiting)
        {
            packet.Recycle();
        }
        else
        {
            waiting.Enqueue((BinaryPrimitives.ReadUInt32LittleEndian(packet.RawData.AsSpan(packet.Position)), packet));
            packet.SkipBytes(HeadSize);
        }
        while (waiting.TryPeek(out var next) && (int)(next.After - reliableCount) <= 0)
        {
            waiting.Dequeue();
            onPacket(next.Packet, false);
        }
    }
}
