using System.Buffers.Binary;
using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Puts arriving packages in order: one that may be lost says how many reliable ones were sent before it, and waits for
/// those. So nobody hears where a thing is before having heard of the thing.
/// </summary>
/// <param name="pass">Gets each package, and whether it is a reliable one.</param>
sealed class Arrivals(Action<NetPacketReader, bool> pass)
{
    public const int HeadSize = sizeof(uint);

    // Some seconds' worth.
    const int MostWaiting = 100;

    readonly Queue<(uint After, NetPacketReader Package)> waiting = new();
    uint reliableCount;

    public void Add(NetPacketReader package, DeliveryMethod method)
    {
        if (method == DeliveryMethod.ReliableOrdered)
        {
            reliableCount++;
            pass(package, true);
        }
        else if (method != DeliveryMethod.Sequenced || package.AvailableBytes < HeadSize || waiting.Count == MostWaiting)
        {
            package.Recycle();
        }
        else
        {
            waiting.Enqueue((BinaryPrimitives.ReadUInt32LittleEndian(package.RawData.AsSpan(package.Position)), package));
            package.SkipBytes(HeadSize);
        }
        while (waiting.TryPeek(out var next) && (int)(next.After - reliableCount) <= 0)
        {
            waiting.Dequeue();
            pass(next.Package, false);
        }
    }
}
