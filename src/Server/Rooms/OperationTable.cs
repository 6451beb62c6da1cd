using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>The handlers of a room's operations. Operations that cost other players something have a rate limit for each player.</summary>
/// <param name="usesExtensions">If false, extensions of the standard protocol are unknown operations.</param>
public sealed class OperationTable(bool usesExtensions)
{
    readonly Entry?[] entries = new Entry?[256];

    internal delegate void Handler(Player sender, MessageBody parameters);

    internal delegate void Refuser(Player sender, short returnCode, MessageBody parameters);

    /// <param name="Refuse">Sends the rejection; null if the client expects no response.</param>
    internal sealed record Entry(Type Type, Permission Right, RateLimit? Rate, Handler Handle, Refuser? Refuse);

    /// <summary>Registers an operation without a response, or one that <paramref name="handle"/> responds to itself.</summary>
    /// <param name="refuse">Responds if the operation is rejected.</param>
    public void On<T>(Permission right, Action<Player, T> handle, RateLimit? rate = null, Action<Player>? refuse = null)
        where T : IOperation =>
        Add<T>(right, rate, (sender, parameters) => handle(sender, parameters.Read<T>()),
            refuse == null ? null : (sender, _, _) => refuse(sender));

    /// <summary>Registers an operation that always gets a response: success, or the code of the rejection.</summary>
    public void Answer<T>(Permission right, Action<Player, T> handle, RateLimit? rate = null) where T : IAnsweredOperation
    {
        if (!usesExtensions && MessageCode<T>.HasExtensionResponse)
            On(right, handle, rate);
        else
            Add<T>(right, rate, (sender, parameters) =>
            {
                handle(sender, parameters.Read<T>());
                sender.Connection.Answer(MessageCode<T>.Value, 0);
            }, (sender, returnCode, _) => sender.Connection.Answer(MessageCode<T>.Value, returnCode));
    }

    /// <summary>Registers an operation that always gets a response: the handler's result, or the code of the rejection.</summary>
    /// <param name="namesRejected">Whether a rejection repeats what was requested.</param>
    public void Answer<T, TAnswer>(Permission right, Func<Player, T, TAnswer> handle, RateLimit? rate = null, bool namesRejected = true)
        where T : IOperation<TAnswer> where TAnswer : class =>
        Add<T>(right, rate, (sender, parameters) => sender.Connection.Answer<T, TAnswer>(0, handle(sender, parameters.Read<T>())),
            namesRejected ? Refuse<T, TAnswer>
                : (sender, returnCode, _) => sender.Connection.Answer(MessageCode<T>.Value, returnCode));

    internal Entry? Find(byte code) => entries[code];

    // Clients read from the response which object stays unchanged. It repeats nothing else of the request.
    static void Refuse<T, TAnswer>(Player sender, short returnCode, MessageBody parameters)
        where T : IOperation<TAnswer> where TAnswer : class
    {
        try
        {
            sender.Connection.Answer<T, TAnswer>(returnCode, parameters.Read<TAnswer>());
        }
        catch (Exception exception) when (exception is not (OutOfMemoryException or MalformedMessageException))
        {
            // The request can't be read, which may be why it was rejected.
            sender.Connection.Answer(MessageCode<T>.Value, returnCode);
        }
    }

    void Add<T>(Permission right, RateLimit? rate, Handler handle, Refuser? refuse) where T : IOperation
    {
        if (MessageCode<T>.IsExtension && !usesExtensions)
            return;
        ref var entry = ref entries[MessageCode<T>.Value];
        if (entry != null)
            throw new InvalidOperationException($"Two modules handle {typeof(T).Name}");
        entry = new(typeof(T), right, rate, handle, refuse);
    }
}
