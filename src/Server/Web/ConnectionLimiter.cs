using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Pavuro.Server;

/// <summary>Limits the connections per address, so that no client can keep others out by opening more and more idle connections.</summary>
sealed class ConnectionLimiter
{
    public const int MaxPerAddress = 200;

    readonly ConcurrentDictionary<IPAddress, int> counts = [];

    public ConnectionDelegate Admit(ConnectionDelegate next) => async connection =>
    {
        var address = (connection.RemoteEndPoint as IPEndPoint)?.Address ?? IPAddress.None;
        try
        {
            if (counts.AddOrUpdate(address, 1, (_, count) => count + 1) <= MaxPerAddress)
                await next(connection);
            else
                connection.Abort();
        }
        finally
        {
            if (counts.AddOrUpdate(address, 0, (_, count) => count - 1) == 0)
                counts.TryRemove(new(address, 0));
        }
    };
}
