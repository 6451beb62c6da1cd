using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>The values of a message as they came. Read them before the call that brings them is over.</summary>
public readonly ref struct MessageBody(ReadOnlySpan<byte> bytes)
{
    readonly ReadOnlySpan<byte> bytes = bytes;

    /// <summary>The bytes, for later.</summary>
    public byte[] ToArray() => bytes.ToArray();

    /// <exception cref="MalformedMessageException">The bytes are no message of ours.</exception>
    /// <exception cref="ParameterException">A value is missing, or has another type.</exception>
    public T Read<T>() where T : notnull
    {
        var reader = new MessageReader(bytes);
        var record = MessageCodec<T>.Read(ref reader);
        reader.End();
        return record;
    }

    /// <summary>All values, whatever they are.</summary>
    /// <exception cref="MalformedMessageException">The bytes are no message of ours.</exception>
    public ParameterTable ReadTable()
    {
        var reader = new MessageReader(bytes);
        var table = reader.ReadTable();
        reader.End();
        return table;
    }
}
