using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>Writes messages into a buffer that it reuses. Numbers are little-endian; counts take 7 bits a byte.</summary>
public sealed class MessageWriter
{
    /// <summary>Tables inside tables inside tables: no message of the game goes deeper.</summary>
    internal const int MaxDepth = 16;

    byte[] buffer = new byte[256];
    int length;

    /// <summary>The message written last.</summary>
    public ReadOnlySpan<byte> Message => buffer.AsSpan(0, length);

    public ReadOnlySpan<byte> Operation(byte code, ParameterTable? parameters)
    {
        Begin(MessageKind.Operation, code);
        return End(parameters);
    }

    public ReadOnlySpan<byte> Response(byte operationCode, short returnCode, ParameterTable? parameters)
    {
        Begin(MessageKind.Response, operationCode);
        BinaryPrimitives.WriteInt16LittleEndian(Take(2), returnCode);
        return End(parameters);
    }

    public ReadOnlySpan<byte> Event(byte code, ParameterTable? parameters)
    {
        Begin(MessageKind.Event, code);
        return End(parameters);
    }

    void Begin(MessageKind kind, byte code)
    {
        length = 0;
        WriteByte((byte)kind);
        WriteByte(code);
    }

    ReadOnlySpan<byte> End(ParameterTable? parameters)
    {
        if (parameters == null)
            WriteCount(0);
        else
            WriteTable(parameters, 0);
        return Message;
    }

    void WriteTable(ParameterTable table, int depth)
    {
        CheckDepth(depth);
        WriteCount(table.Count);
        for (int i = 0; i < table.Count; i++)
        {
            (byte key, object value) = table.EntryAt(i);
            WriteByte(key);
            WriteValue(value, depth);
        }
    }

    void WriteValue(object? value, int depth)
    {
        switch (value)
        {
            case int number:
                WriteTag(ValueTag.Int32);
                BinaryPrimitives.WriteInt32LittleEndian(Take(4), number);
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
                WriteTag(flag ? ValueTag.True : ValueTag.False);
                break;
            case string text:
                WriteTag(ValueTag.String);
                WriteString(text);
                break;
            case ParameterTable table:
                WriteTag(ValueTag.ByteTable);
                WriteTable(table, depth + 1);
                break;
            case DataDictionary dictionary:
                WriteTag(ValueTag.DataDictionary);
                WriteDictionary(dictionary, depth + 1);
                break;
            case byte[] bytes:
                WriteTag(ValueTag.Bytes);
                WriteCount(bytes.Length);
                bytes.CopyTo(Take(bytes.Length));
                break;
            case int[] numbers:
                WriteArray(ValueTag.Int32Array, numbers);
                break;
            case float[] numbers:
                WriteArray(ValueTag.SingleArray, numbers);
                break;
            case short number:
                WriteTag(ValueTag.Int16);
                BinaryPrimitives.WriteInt16LittleEndian(Take(2), number);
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
                foreach (string text in texts)
                    WriteString(text);
                break;
            case OrderedDictionary<int, object> table:
                WriteTag(ValueTag.IntTable);
                CheckDepth(depth + 1);
                WriteCount(table.Count);
                foreach ((int key, object entry) in table)
                {
                    BinaryPrimitives.WriteInt32LittleEndian(Take(4), key);
                    WriteValue(entry, depth + 1);
                }
                break;
            case Enum number:
                WriteValue(Convert.ChangeType(number, Enum.GetUnderlyingType(number.GetType())), depth);
                break;
            default:
                throw new ArgumentException($"A {value?.GetType().Name ?? "null"} can't travel in a message");
        }
    }

    void WriteDictionary(DataDictionary dictionary, int depth)
    {
        CheckDepth(depth);
        WriteCount(dictionary.Count);
        foreach (var entry in dictionary)
        {
            WriteString(entry.Key);
            WriteValue(entry.Value, depth);
        }
    }

    // Arrays travel as they stand in memory; every machine that the game runs on is little-endian.
    void WriteArray<T>(ValueTag tag, T[] values) where T : unmanaged
    {
        WriteTag(tag);
        WriteCount(values.Length);
        var bytes = MemoryMarshal.AsBytes(values.AsSpan());
        bytes.CopyTo(Take(bytes.Length));
    }

    void WriteString(string text)
    {
        int size = Encoding.UTF8.GetByteCount(text);
        WriteCount(size);
        Encoding.UTF8.GetBytes(text, Take(size));
    }

    void WriteTag(ValueTag tag) => WriteByte((byte)tag);

    void WriteByte(byte value) => Take(1)[0] = value;

    void WriteCount(int count)
    {
        uint rest = (uint)count;
        while (rest >= 0x80)
        {
            WriteByte((byte)(rest | 0x80));
            rest >>= 7;
        }
        WriteByte((byte)rest);
    }

    static void CheckDepth(int depth)
    {
        if (depth > MaxDepth)
            throw new ArgumentException($"Tables are nested deeper than {MaxDepth}");
    }

    Span<byte> Take(int count)
    {
        int start = length;
        if (buffer.Length - start < count)
            Array.Resize(ref buffer, (int)Math.Min(Array.MaxLength, Math.Max(buffer.Length * 2L, start + (long)count)));
        length = start + count;
        return buffer.AsSpan(start, count);
    }
}
