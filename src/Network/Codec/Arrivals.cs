using System.Buffers.Binary;
using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Puts arriving packages in order: one that may be lost says how many reliable ones were sent before it, and waits for
/// those. So nobody hears where a thing is before having heard of the thing.
/// </summary>
sealed class Arrivals(Action<NetPacketReader> pass)
{
    public const int HeadSize = 2;

    // Some seconds' worth.
    const int MostWaiting = 100;

    readonly Queue<(ushort After, NetPacketReader Package)> waiting = new();
    ushort reliableCount;

    public void Add(NetPacketReader package, DeliveryMethod method)
    {
        if (method == DeliveryMethod.ReliableOrdered)
        {
            reliableCount++;
            pass(package);
        }
        else if (package.AvailableBytes < HeadSize || waiting.Count == MostWaiting)
        {
            package.Recycle();
        }
        else
        {
            waiting.Enqueue((BinaryPrimitives.ReadUInt16LittleEndian(package.RawData.AsSpan(package.Position)), package));
            package.SkipBytes(HeadSize);
        }
        while (waiting.TryPeek(out var next) && (short)(next.After - reliableCount) <= 0)
        {
            waiting.Dequeue();
            pass(next.Package);
        }
    }
}
