/*
 * Encodes operations, responses and events into one growing buffer. The public methods start with
 * Begin, which resets the state and writes the kind and code, and finish with End, which writes
 * the table of values either from a ParameterTable or through MessageCodec. Nested values go
 * through WriteValue, which puts a tag before the content so that MessageReader knows what
 * follows. All bytes pass through Take, the only place where the buffer grows. The returned spans
 * point into that buffer, so they have to be used or copied before the next message is written.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>Writes messages into a reusable buffer. Numbers are little-endian; counts use 7 bits per byte.</summary>
public sealed class MessageWriter
{
    /// <summary>Maximum depth of nested tables. No message of the game is deeper.</summary>
    internal const int MaxDepth = 16;

    byte[] buffer = new byte[256];
    /// <summary>
    /// The number of bytes of the current message. What lies behind it in the buffer may be left
    /// from earlier messages.
    /// </summary>
    int length;
    /// <summary>
    /// The number of tables that are open. Enter and Leave must be called in pairs; after an
    /// exception between them, the next message starts at 0 again.
    /// </summary>
    int depth;

    /// <summary>
    /// Whether the receivers know the extensions of the standard protocol. If not, extension messages are empty, and other messages leave
    /// out the keys and runtime values that are extensions.
    /// </summary>
    public bool UsesExtensions { get; set; } = true;

    /// <summary>The last written message.</summary>
    public ReadOnlySpan<byte> Message => buffer.AsSpan(0, length);

    public ReadOnlySpan<byte> Operation(byte code, ParameterTable? parameters)
    {
        Begin(MessageKind.Operation, code);
        return End(parameters);
    }

    /// <summary>
    /// The return code stands between the header and the table, so the values begin at byte 4 here
    /// and at byte 2 in operations and events.
    /// </summary>
    public ReadOnlySpan<byte> Response(byte operationCode, short returnCode, ParameterTable? parameters)
    {
        Begin(MessageKind.Response, operationCode);
        WriteInt16(returnCode);
        return End(parameters);
    }

    public ReadOnlySpan<byte> Event(byte code, ParameterTable? parameters)
    {
        Begin(MessageKind.Event, code);
        return End(parameters);
    }

    public ReadOnlySpan<byte> Operation<T>(T operation) where T : IOperation
    {
        // Nothing is written in this case, so Message still returns the message before.
        if (MessageCode<T>.IsExtension && !UsesExtensions)
            return [];
        Begin(MessageKind.Operation, MessageCode<T>.Value);
        return End(operation);
    }

    public ReadOnlySpan<byte> Response<T>(byte operationCode, short returnCode, T answer) where T : notnull
    {
        Begin(MessageKind.Response, operationCode);
        WriteInt16(returnCode);
        return End(answer);
    }

    public ReadOnlySpan<byte> Event<T>(T message) where T : IEvent
    {
        if (MessageCode<T>.IsExtension && !UsesExtensions)
            return [];
        Begin(MessageKind.Event, MessageCode<T>.Value);
        return End(message);
    }

    /// <summary>Writes only the values, without a message header.</summary>
    internal ReadOnlySpan<byte> Body(ParameterTable table)
    {
        length = depth = 0;
        return End(table);
    }

    void Begin(MessageKind kind, byte code)
    {
        length = depth = 0;
        WriteByte((byte)kind);
        WriteByte(code);
    }

    ReadOnlySpan<byte> End(ParameterTable? parameters)
    {
        // Null gives the same single byte as an empty table.
        if (parameters == null)
            WriteCount(0);
        else
            WriteTable(parameters);
        return Message;
    }

    ReadOnlySpan<byte> End<T>(T message) where T : notnull
    {
        MessageCodec<T>.Write(this, message);
        return Message;
    }

    /// <summary>Begins a table with the given number of entries.</summary>
    internal void Enter(int count)
    {
        // The outermost table enters at depth 0, so up to 16 levels fit inside it.
        // MessageReader.Enter makes the same test, so what passes here isn't too deep there.
        if (depth++ > MaxDepth)
            throw new ArgumentException($"Tables are nested deeper than {MaxDepth}");
        WriteCount(count);
    }

    internal void Leave() => depth--;

    /// <summary>Begins a table whose entries are counted during writing. Returns the position of the count.</summary>
    internal int EnterUncounted()
    {
        // A count of 0 takes exactly one byte, the one just before length. Its index stays valid
        // when the buffer is replaced by a larger one.
        Enter(0);
        return length - 1;
    }

    /// <param name="count">Less than 128, so that it fits into the reserved byte.</param>
    internal void Leave(int start, int count)
    {
        // Higher counts would need a second byte, for which there is no room once the entries have
        // been written.
        buffer[start] = (byte)count;
        Leave();
    }

    void WriteTable(ParameterTable table)
    {
        Enter(table.Count);
        for (int i = 0; i < table.Count; i++)
        {
            (byte key, object value) = table.EntryAt(i);
            WriteByte(key);
            WriteValue(value);
        }
        Leave();
    }

    internal void WriteValue(object? value)
    {
        // The value's runtime type selects the tag. Types without a case end in the exception, and
        // so does null, so callers have to leave null entries out.
        switch (value)
        {
            case int number:
                WriteTag(ValueTag.Int32);
                WriteInt32(number);
                break;
            case float number:
                WriteTag(ValueTag.Single);
                BinaryPrimitives.WriteSingleLittleEndian(Take(4), number);
                break;
            case byte number:
                WriteTag(ValueTag.Byte);
                WriteByte(number);
                break;
            case bool flag:
                // The tag itself is the value; no content follows.
                WriteTag(flag ? ValueTag.True : ValueTag.False);
                break;
            case string text:
                WriteTag(ValueTag.String);
                WriteString(text);
                break;
            case ParameterTable table:
                WriteTag(ValueTag.ByteTable);
                WriteTable(table);
                break;
            case DataDictionary dictionary:
                WriteTag(ValueTag.DataDictionary);
                WriteDictionary(dictionary);
                break;
            case byte[] bytes:
                // WriteBytes writes its own tag, as WriteArray does below.
                WriteBytes(bytes);
                break;
            case int[] numbers:
                WriteArray(ValueTag.Int32Array, numbers);
                break;
            case float[] numbers:
                WriteArray(ValueTag.SingleArray, numbers);
                break;
            case short number:
                WriteTag(ValueTag.Int16);
                WriteInt16(number);
                break;
            case long number:
                WriteTag(ValueTag.Int64);
                BinaryPrimitives.WriteInt64LittleEndian(Take(8), number);
                break;
            case double number:
                WriteTag(ValueTag.Double);
                BinaryPrimitives.WriteDoubleLittleEndian(Take(8), number);
                break;
            case long[] numbers:
                WriteArray(ValueTag.Int64Array, numbers);
                break;
            case bool[] flags:
                WriteArray(ValueTag.BoolArray, flags);
                break;
            case string[] texts:
                WriteTag(ValueTag.StringArray);
                WriteCount(texts.Length);
                // The elements have no tags, only their length and text. A null element makes
                // WriteString throw.
                foreach (string text in texts)
                    WriteString(text);
                break;
            case OrderedDictionary<int, object> table:
                WriteTag(ValueTag.IntTable);
                Enter(table.Count);
                foreach ((int key, object entry) in table)
                {
                    WriteInt32(key);
                    WriteValue(entry);
                }
                Leave();
                break;
            case Enum number:
                // A boxed enum doesn't match the number cases above, so it is converted and sent
                // through the switch again: an enum based on byte is written as Byte. Enums based
                // on a type without a case, such as uint, are rejected.
                WriteValue(Convert.ChangeType(number, Enum.GetUnderlyingType(number.GetType())));
                break;
            default:
                throw new ArgumentException($"Messages can't contain {value?.GetType().Name ?? "null"}");
        }
    }

    void WriteDictionary(DataDictionary dictionary)
    {
        // Has to come before Enter, so that the count matches the entries that are really written.
        if (!UsesExtensions)
            dictionary = LiveValue.WithoutExtensions(dictionary);
        Enter(dictionary.Count);
        foreach (var entry in dictionary)
        {
            WriteString(entry.Key);
            WriteValue(entry.Value);
        }
        Leave();
    }

    // Arrays are copied from memory as they are: all supported platforms are little-endian.
    void WriteArray<T>(ValueTag tag, T[] values) where T : unmanaged
    {
        WriteTag(tag);
        // Counts elements, not bytes: an int[3] writes a count of 3 and then 12 bytes.
        WriteCount(values.Length);
        var bytes = MemoryMarshal.AsBytes(values.AsSpan());
        bytes.CopyTo(Take(bytes.Length));
    }

    void WriteString(string text)
    {
        // The size goes first and counts bytes, not characters: "é" has a size of 2. Encoding.UTF8
        // replaces unpaired surrogates, so the result is valid UTF-8, which MessageReader insists
        // on.
        int size = Encoding.UTF8.GetByteCount(text);
        WriteCount(size);
        Encoding.UTF8.GetBytes(text, Take(size));
    }

    internal void WriteBytes(ReadOnlySpan<byte> bytes)
    {
        WriteTag(ValueTag.Bytes);
        WriteCount(bytes.Length);
        bytes.CopyTo(Take(bytes.Length));
    }

    internal void WriteTag(ValueTag tag) => WriteByte((byte)tag);

    internal void WriteByte(byte value) => Take(1)[0] = value;

    internal void WriteInt32(int value) => BinaryPrimitives.WriteInt32LittleEndian(Take(4), value);

    void WriteInt16(short value) => BinaryPrimitives.WriteInt16LittleEndian(Take(2), value);

    void WriteCount(int count)
    {
        uint rest = (uint)count;
        // The lowest 7 bits go first, and the high bit says that more follow. 300 becomes AC 02:
        // 300 & 7F is 2C, plus 80 for the high bit, and 300 >> 7 is 2. Counts below 128 take one
        // byte.
        while (rest >= 0x80)
        {
            WriteByte((byte)(rest | 0x80));
            rest >>= 7;
        }
        WriteByte((byte)rest);
    }

    /// <summary>
    /// Reserves the next bytes and counts them as written. The caller must fill the whole span,
    /// since it may hold old bytes, and do so before the next Take, which may move the message to
    /// another array.
    /// </summary>
    internal Span<byte> Take(int count)
    {
        int start = length;
        // At least doubles, so that many small writes rarely copy: with 250 of 256 bytes used,
        // Take(10) grows the buffer to 512. The sums are done in long because they could overflow
        // an int.
        if (buffer.Length - start < count)
            Array.Resize(ref buffer, (int)Math.Min(Array.MaxLength, Math.Max(buffer.Length * 2L, start + (long)count)));
        length = start + count;
        return buffer.AsSpan(start, count);
    }
}

/// <summary>The first byte of every message.</summary>
enum MessageKind : byte
{
    Operation = 1,
    Response = 2,
    Event = 3,
}
