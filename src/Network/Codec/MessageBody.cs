using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>The encoded values of a message. They are only valid during the call that passes them.</summary>
public readonly ref struct MessageBody(ReadOnlySpan<byte> bytes)
{
    readonly ReadOnlySpan<byte> bytes = bytes;

    public byte[] ToArray() => bytes.ToArray();

    /// <exception cref="MalformedMessageException">The bytes aren't a valid message.</exception>
    /// <exception cref="ParameterException">A value is missing or has the wrong type.</exception>
    public T Read<T>() where T : notnull
    {
        var reader = new MessageReader(bytes);
        var record = MessageCodec<T>.Read(ref reader);
        reader.End();
        return record;
    }

    /// <summary>Reads all values of any type.</summary>
    /// <exception cref="MalformedMessageException">The bytes aren't a valid message.</exception>
    public ParameterTable ReadTable()
    {
        var reader = new MessageReader(bytes);
        var table = reader.ReadTable();
        reader.End();
        return table;
    }
}
