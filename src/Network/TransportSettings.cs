using LiteNetLib;
using LiteNetLib.Layers;

namespace Pavuro.Network;

/// <summary>Transport settings that client and server must share.</summary>
static class TransportSettings
{
    // The library logs each unreadable packet, and anybody can send those.
    static TransportSettings() => NetDebug.Logger = new Silence();

    /// <summary>The listener is called on the manager's own threads.</summary>
    /// <param name="filter">Checks all packets.</param>
    public static NetManager CreateManager(INetEventListener listener, int disconnectTimeout, PacketLayerBase? filter = null) =>
        new(listener, filter)
    {
        UnsyncedEvents = true,
        AutoRecycle = false,
        // Interval in ms for sending, acknowledging and resending on both sides. A round trip takes at least two intervals.
        UpdateTime = 5,
        PingInterval = 1000,
        // Bytes of a UDP packet. Larger ones are lost where they don't fit, because routers may not split them. IPv6 always has room for
        // 1232, but a tunnel takes up to 80 of them, and some players use one within another. The library can also find the limit for each
        // connection, but warns that this fails with some routers. Smaller packets only cost large messages a little more.
        MtuOverride = 1024,
        DisconnectTimeout = disconnectTimeout,
        // SendBuffer splits large messages, because the library would store any number of incomplete ones for any sender.
        MaxFragmentsCount = 0,
    };

    sealed class Silence : INetLogger
    {
        public void WriteNet(NetLogLevel level, string str, params object[] args)
        {
        }
    }
}
