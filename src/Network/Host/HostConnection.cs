using System.Net;
using LiteNetLib;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>One client as the server sees it. Used on the thread that services the host.</summary>
public sealed class HostConnection
{
    // A client that takes no more than this in one go has stopped reading: some 60 MB.
    const int LargestBacklog = 50_000;

    readonly NetPeer peer;
    readonly MessageWriter writer;
    readonly Outbox reliable;
    readonly Outbox sequenced;

    // The first two belong to the thread that receives, the third to the one that services.
    Allowance packages;
    Allowance bytes;
    Allowance messages;

    internal HostConnection(NetPeer peer, MessageWriter writer, HostOptions options, Action<HostConnection, NetPacketReader> receive)
    {
        this.peer = peer;
        this.writer = writer;
        reliable = new Outbox(peer);
        sequenced = new Outbox(peer, reliable);
        Arrivals = new Arrivals(package => receive(this, package));
        packages = new Allowance(options.MessagesPerSecond, options.MessagesPerSecond * options.BurstSeconds);
        bytes = new Allowance(options.BytesPerSecond, options.BytesPerSecond * options.BurstSeconds);
        messages = packages;
    }

    public IPEndPoint RemoteEndPoint => peer;

    public int RoundTripTime => peer.RoundTripTime;

    public bool IsClosed { get; private set; }

    /// <summary>What the server keeps for this client.</summary>
    public object? Tag { get; set; }

    public void Send<T>(T message, Delivery delivery = Delivery.Reliable) where T : class, IEvent => Send(writer.Event(message), delivery);

    /// <summary>Answers an operation with what belongs to its answer.</summary>
    public void Answer<T, TAnswer>(short returnCode, TAnswer answer) where T : IOperation<TAnswer> where TAnswer : class =>
        Send(writer.Response(MessageCode<T>.Value, returnCode, answer), Delivery.Reliable);

    public void Answer(byte operationCode, short returnCode, ParameterTable? parameters = null) =>
        Send(writer.Response(operationCode, returnCode, parameters), Delivery.Reliable);

    /// <summary>Queues a message that was written once for many.</summary>
    public void Send(ReadOnlySpan<byte> message, Delivery delivery)
    {
        if (!IsClosed)
            (delivery == Delivery.Reliable ? reliable : sequenced).Add(message);
    }

    public void Disconnect(DisconnectCause cause)
    {
        if (IsClosed)
            return;
        reliable.Flush();
        IsClosed = true;
        peer.Disconnect([(byte)cause]);
    }

    internal void Flush()
    {
        if (IsClosed)
            return;
        reliable.Flush();
        sequenced.Flush();
        if (peer.GetPacketsCountInReliableQueue(0, true) > LargestBacklog)
            Disconnect(DisconnectCause.ServerTimeout);
    }

    internal void MarkClosed() => IsClosed = true;

    /// <summary>Belongs to the thread that receives.</summary>
    internal Arrivals Arrivals { get; }

    /// <summary>Set by the thread that receives: nothing more is taken from this client.</summary>
    internal bool SentTooMuch { get; set; }

    internal bool AdmitsPackage(int size) => packages.Take(1) & bytes.Take(size);

    internal bool AdmitsMessage() => messages.Take(1);
}
