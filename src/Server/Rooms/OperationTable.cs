using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// What a room does with each operation. Those that cost others something name the rate at which each player may ask for them: whoever is
/// quicker is refused.
/// </summary>
/// <param name="usesExtensions">If false, extensions of the standard protocol are unknown operations.</param>
public sealed class OperationTable(bool usesExtensions)
{
    readonly Entry?[] entries = new Entry?[256];

    internal delegate void Handler(Player sender, MessageBody parameters);

    internal delegate void Refuser(Player sender, short returnCode, MessageBody parameters);

    /// <param name="Refuse">Answers that it wasn't done; null when the client awaits no answer.</param>
    internal sealed record Entry(Type Type, Right Right, Rate? Rate, Handler Handle, Refuser? Refuse);

    /// <summary>An operation that the client awaits no answer to, or one that <paramref name="handle"/> answers itself.</summary>
    /// <param name="refuse">Answers in its place when it never came so far.</param>
    public void On<T>(Right right, Action<Player, T> handle, Rate? rate = null, Action<Player>? refuse = null) where T : IOperation =>
        Add<T>(right, rate, (sender, parameters) => handle(sender, parameters.Read<T>()),
            refuse == null ? null : (sender, _, _) => refuse(sender));

    /// <summary>An operation that is always answered: that it is done, or with the code of its refusal.</summary>
    public void Answer<T>(Right right, Action<Player, T> handle, Rate? rate = null) where T : IAnsweredOperation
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

    /// <summary>An operation that is always answered: with what the handler returns, or with the code of its refusal.</summary>
    /// <param name="namesRejected">Whether a rejection repeats what was requested.</param>
    public void Answer<T, TAnswer>(Right right, Func<Player, T, TAnswer> handle, Rate? rate = null, bool namesRejected = true)
        where T : IOperation<TAnswer> where TAnswer : class =>
        Add<T>(right, rate, (sender, parameters) => sender.Connection.Answer<T, TAnswer>(0, handle(sender, parameters.Read<T>())),
            namesRejected ? Refuse<T, TAnswer>
                : (sender, returnCode, _) => sender.Connection.Answer(MessageCode<T>.Value, returnCode));

    internal Entry? Find(byte code) => entries[code];

    // Clients look up in the answer what it is that stays as it was. Nothing else of what was asked goes back.
    static void Refuse<T, TAnswer>(Player sender, short returnCode, MessageBody parameters)
        where T : IOperation<TAnswer> where TAnswer : class
    {
        try
        {
            sender.Connection.Answer<T, TAnswer>(returnCode, parameters.Read<TAnswer>());
        }
        catch (Exception exception) when (exception is not (OutOfMemoryException or MalformedMessageException))
        {
            // What was asked can't be read, perhaps for that it was refused.
            sender.Connection.Answer(MessageCode<T>.Value, returnCode);
        }
    }

    void Add<T>(Right right, Rate? rate, Handler handle, Refuser? refuse) where T : IOperation
    {
        if (MessageCode<T>.IsExtension && !usesExtensions)
            return;
        ref var entry = ref entries[MessageCode<T>.Value];
        if (entry != null)
            throw new InvalidOperationException($"Two areas answer {typeof(T).Name}");
        entry = new(typeof(T), right, rate, handle, refuse);
    }
}
