using System.Collections.Concurrent;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Pavuro.Engine;

/// <summary>
/// Uses the system's proxy for servers on the internet only. A proxy can't reach servers on this machine or in a private network.
/// </summary>
sealed class InternetProxy : IWebProxy
{
    /// <summary>Private and link-local addresses. Virtual private networks also use the last range.</summary>
    static readonly IPNetwork[] privateRanges =
        [.. new[] { "10.0.0.0/8", "172.16.0.0/12", "192.168.0.0/16", "169.254.0.0/16", "100.64.0.0/10" }.Select(IPNetwork.Parse)];

    /// <summary>Without a reachable name server, systems try for up to half a minute, and requests would fail meanwhile.</summary>
    static readonly TimeSpan lookupTimeout = TimeSpan.FromSeconds(3);

    readonly ConcurrentDictionary<string, bool> localHosts = new();

    public ICredentials? Credentials
    {
        get => HttpClient.DefaultProxy.Credentials;
        set => HttpClient.DefaultProxy.Credentials = value;
    }

    /// <summary>Decides without a lookup, because systems can take seconds to find their proxy.</summary>
    public bool IsBypassed(Uri host) => host.IsLoopback
        || (IPAddress.TryParse(host.DnsSafeHost, out var address) && IsPrivate(address))
        || HttpClient.DefaultProxy.IsBypassed(host);

    /// <returns>Null for a direct connection.</returns>
    public Uri? GetProxy(Uri destination) =>
        HttpClient.DefaultProxy.GetProxy(destination) is { } proxy && !localHosts.GetOrAdd(destination.DnsSafeHost, IsLocal) ? proxy : null;

    static bool IsPrivate(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6)
            address = address.MapToIPv4();
        return IPAddress.IsLoopback(address) || address.IsIPv6LinkLocal || address.IsIPv6UniqueLocal
            || Array.Exists(privateRanges, range => range.Contains(address));
    }

    /// <summary>Whether a name or address belongs to this machine or a private network.</summary>
    static bool IsLocal(string host)
    {
        try
        {
            var addresses = Dns.GetHostAddressesAsync(host).WaitAsync(lookupTimeout).GetAwaiter().GetResult();
            return Array.Exists(addresses, IsPrivate) || addresses.Intersect(GetOwnAddresses()).Any();
        }
        catch (Exception exception) when (exception is SocketException or TimeoutException or NetworkInformationException)
        {
            // Some networks leave all names of the internet to the proxy.
            return false;
        }
    }

    static IEnumerable<IPAddress> GetOwnAddresses() => NetworkInterface.GetAllNetworkInterfaces()
        .SelectMany(network => network.GetIPProperties().UnicastAddresses).Select(own => own.Address);
}
