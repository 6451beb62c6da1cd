using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using LiteNetLib;

namespace Pavuro.Network;

/// <summary>
/// Decides who may connect. Who asks for the first time only gets a proof back that he can be reached where he says, and asks again with
/// it: so nobody fills the places with made-up addresses. And of those who haven't said yet who they are there are never many: when all
/// their places are taken, one goes of those who have come in the largest crowd.
/// </summary>
sealed class Doorkeeper(HostOptions options, Func<int> countConnections)
{
    /// <summary>In the first byte of a rejection, in place of a <see cref="DisconnectCause"/>: the proof follows.</summary>
    public const byte AskAgain = 255;

    const int ProofSize = 8;
    const long ProofMilliseconds = 30_000;

    readonly byte[] secret = RandomNumberGenerator.GetBytes(32);

    /// <summary>The first who came stands first.</summary>
    readonly List<Newcomer> newcomers = [];

    /// <summary>The place that the client gets; null when it was sent away.</summary>
    public Newcomer? Admit(ConnectionRequest request)
    {
        if (!request.Data.TryGetString(out string name) || name != options.ApplicationName)
        {
            request.RejectForce([(byte)DisconnectCause.Logic]);
            return null;
        }
        long now = Environment.TickCount64;
        byte[] proof = ProofOf(request.RemoteEndPoint, now / ProofMilliseconds);
        var shown = request.Data.GetRemainingBytesSpan();
        if (!shown.SequenceEqual(proof) && !shown.SequenceEqual(ProofOf(request.RemoteEndPoint, now / ProofMilliseconds - 1)))
        {
            request.RejectForce([AskAgain, .. proof]);
            return null;
        }
        if (countConnections() >= options.MaxConnections)
        {
            request.RejectForce([(byte)DisconnectCause.UserLimit]);
            return null;
        }
        var newcomer = new Newcomer(HomeOf(request.RemoteEndPoint.Address), now);
        lock (newcomers)
        {
            newcomers.RemoveAll(other => other.IsWelcome || now - other.Since > options.DisconnectTimeout);
            int neighbours = newcomers.Count(other => other.Home.Equals(newcomer.Home));
            var crowd = newcomers.Count < options.MaxNewcomers
                ? null
                : newcomers.GroupBy(other => other.Home).MaxBy(home => home.Count())!.ToArray();
            if (neighbours >= options.MaxNewcomersOfAddress || crowd?.Length <= neighbours + 1)
            {
                // Without an answer it tries again by itself, a quarter of a second later.
                request.RejectForce();
                return null;
            }
            if (crowd != null)
            {
                newcomers.Remove(crowd[0]);
                crowd[0].Peer?.Disconnect();
            }
            newcomers.Add(newcomer);
        }
        return newcomer;
    }

    byte[] ProofOf(IPEndPoint sender, long period)
    {
        Span<byte> text = stackalloc byte[28];
        sender.Address.TryWriteBytes(text, out _);
        BinaryPrimitives.WriteInt32LittleEndian(text[16..], sender.Port);
        BinaryPrimitives.WriteInt64LittleEndian(text[20..], period);
        return HMACSHA256.HashData(secret, text)[..ProofSize];
    }

    // With the newer kind of addresses every household has a whole range of its own.
    static IPAddress HomeOf(IPAddress address) =>
        address.AddressFamily == AddressFamily.InterNetworkV6 ? new([.. address.GetAddressBytes()[..8], .. new byte[8]]) : address;
}

/// <summary>The place of somebody who has just connected.</summary>
sealed class Newcomer(IPAddress home, long since)
{
    public IPAddress Home { get; } = home;

    public long Since { get; } = since;

    /// <summary>His connection, as soon as there is one.</summary>
    public NetPeer? Peer { get; set; }

    /// <summary>It is known who he is.</summary>
    public volatile bool IsWelcome;
}
