using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>What a room does with each operation.</summary>
public sealed class OperationTable
{
    readonly Entry?[] entries = new Entry?[256];

    internal delegate void Handler(Player sender, MessageBody parameters);

    internal sealed record Entry(Right Right, Handler Handle, bool IsAnswered);

    /// <summary>An operation that the client awaits no answer to.</summary>
    public void On<T>(Right right, Action<Player, T> handle) where T : class, IOperation =>
        Add<T>(right, (sender, parameters) => handle(sender, parameters.Read<T>()), false);

    /// <summary>An operation that is always answered: that it is done, or with the code of its refusal.</summary>
    public void Answer<T>(Right right, Action<Player, T> handle) where T : class, IAnsweredOperation =>
        Add<T>(right, (sender, parameters) =>
        {
            handle(sender, parameters.Read<T>());
            sender.Connection.Answer(MessageCode<T>.Value, 0);
        }, true);

    /// <summary>An operation that is always answered: with what the handler returns, or with the code of its refusal.</summary>
    public void Answer<T, TAnswer>(Right right, Func<Player, T, TAnswer> handle)
        where T : class, IOperation<TAnswer> where TAnswer : class =>
        Add<T>(right, (sender, parameters) => sender.Connection.Answer<T, TAnswer>(0, handle(sender, parameters.Read<T>())), true);

    internal Entry? Find(byte code) => entries[code];

    void Add<T>(Right right, Handler handle, bool isAnswered) where T : IOperation
    {
        ref var entry = ref entries[MessageCode<T>.Value];
        if (entry != null)
            throw new InvalidOperationException($"Two areas answer {typeof(T).Name}");
        entry = new(right, handle, isAnswered);
    }
}
