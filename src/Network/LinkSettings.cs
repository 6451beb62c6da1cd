using LiteNetLib;

namespace Pavuro.Network;

/// <summary>What both ends of a connection agree on without saying it.</summary>
static class LinkSettings
{
    // The library writes a line for every package that it can't read, which anybody may send.
    static LinkSettings() => NetDebug.Logger = new Silence();

    /// <summary>Calls its listener from its own threads.</summary>
    public static NetManager CreateManager(INetEventListener listener, int disconnectTimeout) => new(listener)
    {
        UnsyncedEvents = true,
        AutoRecycle = false,
        // How often, in ms, either end sends, acknowledges and repeats; a round trip takes two of these at least.
        UpdateTime = 5,
        PingInterval = 1000,
        // Bytes of a UDP packet. Larger ones are lost where they don't fit, because routers may not split them. IPv6 always has room for
        // 1232, but a tunnel takes up to 80 of them, and some players use one within another. The library can also find the limit for each
        // connection, but warns that this fails with some routers. Smaller packets only cost large messages a little more.
        MtuOverride = 1024,
        DisconnectTimeout = disconnectTimeout,
        // Large messages are cut up by ourselves: the library would hold any number of half ones for anybody.
        MaxFragmentsCount = 0,
    };

    sealed class Silence : INetLogger
    {
        public void WriteNet(NetLogLevel level, string str, params object[] args)
        {
        }
    }
}
