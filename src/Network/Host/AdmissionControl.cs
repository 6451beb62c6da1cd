using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Decides which clients may connect. The first request is rejected with a stateless token. The client must send it back, which proves that
/// its address is real. The number of connected clients that haven't joined yet is limited. When the limit is reached, a new client
/// replaces the oldest one of the address with the most such clients.
/// </summary>
sealed class AdmissionControl(HostOptions options, Func<int> countConnections)
{
    /// <summary>In place of a <see cref="DisconnectCause"/> in the first byte of a rejection. The retry token follows.</summary>
    public const byte AskAgain = 255;

    const int TokenSize = 8;
    const long TokenPeriod = 30_000;

    readonly byte[] secret = RandomNumberGenerator.GetBytes(32);

    /// <summary>Oldest first.</summary>
    readonly List<PendingClient> pendingClients = [];

    /// <summary>Returns the new client's entry, or null if it was rejected.</summary>
    public PendingClient? Admit(ConnectionRequest request)
    {
        if (ReadName(request) != options.ApplicationName)
        {
            request.RejectForce([(byte)DisconnectCause.Logic]);
            return null;
        }
        long now = Environment.TickCount64;
        byte[] token = TokenOf(request.RemoteEndPoint, now / TokenPeriod);
        var received = request.Data.GetRemainingBytesSpan();
        if (!received.SequenceEqual(token) && !received.SequenceEqual(TokenOf(request.RemoteEndPoint, now / TokenPeriod - 1)))
        {
            request.RejectForce([AskAgain, .. token]);
            return null;
        }
        if (countConnections() >= options.MaxConnections)
        {
            request.RejectForce([(byte)DisconnectCause.UserLimit]);
            return null;
        }
        var pendingClient = new PendingClient(NetworkOf(request.RemoteEndPoint.Address), now);
        lock (pendingClients)
        {
            pendingClients.RemoveAll(other => other.IsWelcome || now - other.Since > options.DisconnectTimeout);
            int sameNetwork = pendingClients.Count(other => other.Home.Equals(pendingClient.Home));
            var largestGroup = pendingClients.Count < options.MaxPendingClients
                ? null
                : pendingClients.GroupBy(other => other.Home).MaxBy(home => home.Count())!.ToArray();
            if (sameNetwork >= options.MaxPendingClientsPerAddress || largestGroup?.Length <= sameNetwork + 1)
            {
                // Without a response, the client retries a quarter of a second later.
                request.RejectForce();
                return null;
            }
            if (largestGroup != null)
            {
                pendingClients.Remove(largestGroup[0]);
                largestGroup[0].Peer?.Disconnect();
            }
            pendingClients.Add(pendingClient);
        }
        return pendingClient;
    }

    static string? ReadName(ConnectionRequest request)
    {
        try
        {
            return request.Data.TryGetString(out string name) ? name : null;
        }
        catch (ArgumentException)
        {
            // Invalid UTF-8. The library would keep the request until somebody answers it, and anybody can send those.
            return null;
        }
    }

    byte[] TokenOf(IPEndPoint sender, long period)
    {
        Span<byte> text = stackalloc byte[28];
        sender.Address.TryWriteBytes(text, out _);
        BinaryPrimitives.WriteInt32LittleEndian(text[16..], sender.Port);
        BinaryPrimitives.WriteInt64LittleEndian(text[20..], period);
        return HMACSHA256.HashData(secret, text)[..TokenSize];
    }

    // With IPv6, each household has its own range of addresses.
    static IPAddress NetworkOf(IPAddress address) =>
        address.AddressFamily == AddressFamily.InterNetworkV6 ? new([.. address.GetAddressBytes()[..8], .. new byte[8]]) : address;
}

/// <summary>A client that has connected but not joined yet.</summary>
sealed class PendingClient(IPAddress home, long since)
{
    public IPAddress Home { get; } = home;

    public long Since { get; } = since;

    /// <summary>The connection, as soon as it exists.</summary>
    public NetPeer? Peer { get; set; }

    /// <summary>Whether the client has joined.</summary>
    public volatile bool IsWelcome;
}
