using System.Net;
using LiteNetLib.Layers;

namespace Pavuro.Network;

/// <summary>
/// Limits how often a connection can be claimed from another address. A client does so by naming the exact time when it connected, which
/// others could otherwise find by trying.
/// </summary>
sealed class AddressClaimLimit() : PacketLayerBase(0)
{
    /// <summary>The first byte of such a packet, without flags, and its size.</summary>
    const int Kind = 15, Size = 15;

    readonly Lock gate = new();

    /// <summary>Enough for a whole school class whose router gets another address.</summary>
    TokenBucket claims = new(new(PerSecond: 50, Burst: 200));

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        if (length != Size || (data[0] & 0x1F) != Kind)
            return;
        // The library ignores empty packets. The client claims its connection again soon.
        lock (gate)
            if (!claims.Take(TimeProvider.System))
                length = 0;
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
    }
}
