using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>What a room does with each operation.</summary>
public sealed class OperationTable
{
    readonly Entry?[] entries = new Entry?[256];

    internal sealed record Entry(Right Right, Func<Player, ParameterTable, ParameterTable?> Handle, bool IsAnswered);

    /// <summary>An operation that the client awaits no answer to.</summary>
    public void On(QBOperationCodes code, Right right, Action<Player, ParameterTable> handle)
    {
        Add(code, new(right, HandleOnly, false));

        ParameterTable? HandleOnly(Player player, ParameterTable parameters)
        {
            handle(player, parameters);
            return null;
        }
    }

    /// <summary>An operation that is always answered: with what the handler returns, or with the code of its refusal.</summary>
    public void Answer(QBOperationCodes code, Right right, Func<Player, ParameterTable, ParameterTable?> handle) =>
        Add(code, new(right, handle, true));

    internal Entry? Find(byte code) => entries[code];

    void Add(QBOperationCodes code, Entry entry)
    {
        if (entries[(byte)code] != null)
            throw new InvalidOperationException($"Two areas answer {code}");
        entries[(byte)code] = entry;
    }
}
