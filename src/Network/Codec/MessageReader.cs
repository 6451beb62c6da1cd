using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>
/// Reads one message from untrusted bytes. Each count is compared with the remaining bytes before memory is allocated, so a message never
/// costs more than a small multiple of its own size.
/// </summary>
ref struct MessageReader(ReadOnlySpan<byte> message)
{
    // Invalid text would become longer when it is sent on.
    static readonly UTF8Encoding text = new(false, throwOnInvalidBytes: true);

    const int MaxNameLength = 32;

    // Most short texts are frequently used names. The cache has two names per hash, the most recently read one first. With only one, two
    // names with the same hash would keep replacing each other.
    static readonly string?[] names = new string?[1024];

    static readonly object trueValue = true;
    static readonly object falseValue = false;
    static readonly object[] bytes = Enumerable.Range(0, 256).Select(value => (object)(byte)value).ToArray();

    ReadOnlySpan<byte> rest = message;
    int depth;

    public byte ReadByte() => Take(1)[0];

    public short ReadInt16() => BinaryPrimitives.ReadInt16LittleEndian(Take(2));

    /// <summary>Checks that the whole message has been read.</summary>
    public readonly void End()
    {
        if (!rest.IsEmpty)
            throw new MalformedMessageException($"{rest.Length} unexpected bytes at the end");
    }

    /// <summary>Begins a table with single-byte keys and returns the number of entries.</summary>
    public int EnterTable()
    {
        int count = Enter(2);
        return count <= 256 ? count : throw new MalformedMessageException($"Table with {count} entries");
    }

    /// <summary>Begins a table and returns the number of entries. Each takes at least the given number of bytes.</summary>
    public int Enter(int bytesEach)
    {
        if (depth++ > MessageWriter.MaxDepth)
            throw new MalformedMessageException($"Tables are nested deeper than {MessageWriter.MaxDepth}");
        return ReadCount(bytesEach);
    }

    public void Leave() => depth--;

    public ParameterTable ReadTable()
    {
        int count = EnterTable();
        var table = ParameterTable.Take(count);
        var keys = new KeySet();
        for (int i = 0; i < count; i++)
            table.Add(ReadKey(ref keys), ReadValue(ReadTag()));
        Leave();
        return table;
    }

    public byte ReadKey(ref KeySet before)
    {
        byte key = ReadByte();
        return before.Add(key) ? key : throw new MalformedMessageException($"Duplicate key {key}");
    }

    public ValueTag ReadTag() => (ValueTag)ReadByte();

    /// <summary>Whether the next value has this tag. Skips the value if not.</summary>
    public bool Expect(ValueTag expected)
    {
        var tag = ReadTag();
        if (tag != expected)
            ReadValue(tag);
        return tag == expected;
    }

    /// <summary>Reads the value after the tag.</summary>
    public object ReadValue(ValueTag tag)
    {
        switch (tag)
        {
            case ValueTag.False:
                return falseValue;
            case ValueTag.True:
                return trueValue;
            case ValueTag.Byte:
                return bytes[ReadByte()];
            case ValueTag.Int16:
                return ReadInt16();
            case ValueTag.Int32:
                return ValueBox.Of(ReadInt32());
            case ValueTag.Int64:
                return BinaryPrimitives.ReadInt64LittleEndian(Take(8));
            case ValueTag.Single:
                return ValueBox.Of(BinaryPrimitives.ReadSingleLittleEndian(Take(4)));
            case ValueTag.Double:
                return BinaryPrimitives.ReadDoubleLittleEndian(Take(8));
            case ValueTag.String:
                return ReadString();
            case ValueTag.Bytes:
                return ReadBytes().ToArray();
            case ValueTag.Int32Array:
                return ReadArray<int>(4);
            case ValueTag.Int64Array:
                return ReadArray<long>(8);
            case ValueTag.SingleArray:
                return ReadArray<float>(4);
            case ValueTag.BoolArray:
                return ReadBools();
            case ValueTag.StringArray:
                var texts = new string[ReadCount(1)];
                for (int i = 0; i < texts.Length; i++)
                    texts[i] = ReadString();
                return texts;
            case ValueTag.ByteTable:
                return ReadTable();
            case ValueTag.IntTable:
                return ReadIntTable();
            case ValueTag.DataDictionary:
                return ReadDictionary();
            default:
                throw new MalformedMessageException($"Unknown value type {(byte)tag}");
        }
    }

    OrderedDictionary<int, object> ReadIntTable()
    {
        int count = Enter(5);
        var table = new OrderedDictionary<int, object>(count, RandomizedIntComparer.Comparer);
        for (int i = 0; i < count; i++)
        {
            int key = ReadInt32();
            if (!table.TryAdd(key, ReadValue(ReadTag())))
                throw new MalformedMessageException($"Duplicate key {key}");
        }
        Leave();
        return table;
    }

    DataDictionary ReadDictionary()
    {
        int count = Enter(2);
        var dictionary = DataDictionary.Take();
        for (int i = 0; i < count; i++)
        {
            string key = ReadString();
            if (!dictionary.TryAdd(key, ReadValue(ReadTag())))
                throw new MalformedMessageException($"Duplicate key {key}");
        }
        Leave();
        return dictionary;
    }

    T[] ReadArray<T>(int size) where T : unmanaged
    {
        var values = new T[ReadCount(size)];
        Take(values.Length * size).CopyTo(MemoryMarshal.AsBytes(values.AsSpan()));
        return values;
    }

    bool[] ReadBools()
    {
        var bytes = Take(ReadCount(1));
        var flags = new bool[bytes.Length];
        for (int i = 0; i < flags.Length; i++)
            flags[i] = bytes[i] != 0;
        return flags;
    }

    string ReadString()
    {
        var utf8 = ReadBytes();
        if (utf8.Length > MaxNameLength)
            return Decode(utf8);
        var hash = new HashCode();
        hash.AddBytes(utf8);
        var slots = names.AsSpan(hash.ToHashCode() & names.Length - 2, 2);
        if (slots[0] is { } last && Ascii.Equals(utf8, last))
            return last;
        string name = slots[1] is { } other && Ascii.Equals(utf8, other) ? other : Decode(utf8);
        (slots[0], slots[1]) = (name, slots[0]);
        return name;
    }

    static string Decode(ReadOnlySpan<byte> utf8)
    {
        try
        {
            return text.GetString(utf8);
        }
        catch (DecoderFallbackException)
        {
            throw new MalformedMessageException("Invalid UTF-8");
        }
    }

    public ReadOnlySpan<byte> ReadBytes() => Take(ReadCount(1));

    public int ReadInt32() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));

    /// <summary>Reads the count of elements that each take at least the given number of bytes.</summary>
    int ReadCount(int bytesEach)
    {
        int count = ReadCount(ref rest);
        return count <= rest.Length / bytesEach
            ? count
            : throw new MalformedMessageException($"{count} elements don't fit into {rest.Length} bytes");
    }

    /// <summary>Reads up to 5 bytes of 7 bits, lowest first.</summary>
    public static int ReadCount(ref ReadOnlySpan<byte> bytes)
    {
        uint count = 0;
        for (int i = 0; i < bytes.Length && i < 5; i++)
        {
            count |= (uint)(bytes[i] & 0x7F) << (7 * i);
            if (bytes[i] < 0x80)
            {
                bytes = bytes[(i + 1)..];
                return count <= int.MaxValue ? (int)count : throw new MalformedMessageException("Count out of range");
            }
        }
        throw new MalformedMessageException("Unterminated count");
    }

    public ReadOnlySpan<byte> Take(int count)
    {
        if (count > rest.Length)
            throw new MalformedMessageException("Unexpected end of message");
        var taken = rest[..count];
        rest = rest[count..];
        return taken;
    }
}

/// <summary>Received bytes aren't a valid message.</summary>
public sealed class MalformedMessageException(string message) : Exception(message);
