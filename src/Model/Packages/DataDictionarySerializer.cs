/*
 * Converts nested data dictionaries to and from the bytes of a BytePacker. Read goes through
 * ReadInto, which checks depth and count, to ReadEntries; that gets plain values from ReadValue
 * and calls ReadInto again for inner dictionaries. Write and WriteValue recurse in the same way,
 * and both directions must agree on the layout behind each tag, because nothing in the stream
 * marks where a value ends. Names are decoded through a static cache that all calls share.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;

namespace Pavuro.Model;

/// <summary>
/// Encodes data dictionaries: the number of entries, then name, type tag and value of each. The bytes can come from untrusted sources, so
/// each count is compared with the remaining bytes, and the nesting depth is limited.
/// </summary>
static class DataDictionarySerializer
{
    /// <summary>Maximum nesting depth.</summary>
    public const int MaxDepth = 64;

    // The minimum is one byte each for the name, the tag and the value.
    const int MinEntrySize = 3;

    public static DataDictionary Read(BytePacker stream) => ReadInto(stream, null, null, 0);

    /// <summary>
    /// The caller has already read the count, and gives the depth of the target itself, so inner
    /// dictionaries get depth + 1. A count of zero or less reads nothing.
    /// </summary>
    public static void ReadEntries(BytePacker stream, DataDictionary target, int count, int depth)
    {
        for (int i = 0; i < count; i++)
        {
            string name = Names.Read(stream);
            var tag = (HashtableDataType)stream.ReadByte();
            if (tag == HashtableDataType.Hashtable)
                ReadInto(stream, target, name, depth + 1);
            else
                target.Add(name, ReadValue(stream, tag));
        }
    }

    /// <summary>
    /// Null is written as the count 0, so it comes back as an empty dictionary.
    /// </summary>
    public static void Write(BytePacker stream, DataDictionary? data, int depth)
    {
        CheckDepth(depth);
        stream.Write(data?.Count ?? 0);
        if (data == null)
            return;
        foreach (var (name, value) in data)
        {
            stream.Write(name);
            WriteValue(stream, value, depth);
        }
    }

    /// <summary>Reads a dictionary. It is added to its parent before its entries are read.</summary>
    static DataDictionary ReadInto(BytePacker stream, DataDictionary? parent, string? name, int depth)
    {
        CheckDepth(depth);
        // With 10 bytes left after the count, at most 3 entries of 3 bytes fit, so a count of 4
        // throws before a table is created.
        int count = stream.ReadInt32();
        if (count > stream.Remaining / MinEntrySize)
            throw new EndOfStreamException("The number of bytes to read exceeds the stream's length.");
        // The count can be larger than the actual content. Larger dictionaries grow.
        var table = new DataDictionary(Math.Clamp(count, 0, 16));
        // The name is null only if the parent is too, as in the call from Read.
        parent?.Add(name!, table);
        ReadEntries(stream, table, count, depth);
        return table;
    }

    /// <summary>
    /// Inner dictionaries don't get here, because ReadEntries handles their tag: they need a parent
    /// and a depth.
    /// </summary>
    static object ReadValue(BytePacker stream, HashtableDataType tag)
    {
        switch (tag)
        {
            case HashtableDataType.Int32:
                return Boxed.Value(stream.ReadInt32());
            case HashtableDataType.Int32Array:
                var ints = new int[stream.ReadCount(4)];
                // Numbers are big-endian in the stream. On a little-endian machine, the bytes 00
                // 00 01 00 are first seen as 65536, and swapping them gives 256.
                BinaryPrimitives.ReverseEndianness(MemoryMarshal.Cast<byte, int>(stream.ReadSpan(4 * ints.Length)), ints);
                return ints;
            case HashtableDataType.Single:
                return Boxed.Value(stream.ReadSingle());
            case HashtableDataType.SingleArray:
                var floats = new float[stream.ReadCount(4)];
                // The bytes are swapped as ints, and the target is viewed as ints too, so the bits
                // of each float arrive without any numeric conversion.
                BinaryPrimitives.ReverseEndianness(
                    MemoryMarshal.Cast<byte, int>(stream.ReadSpan(4 * floats.Length)), MemoryMarshal.Cast<float, int>(floats.AsSpan()));
                return floats;
            case HashtableDataType.Int32HashtableKeysOnly:
                var set = new Dictionary<int, byte>();
                // The indexer lets numbers repeat: 5, 5, 7 gives two keys, where Add would throw.
                for (int left = stream.ReadCount(4); left > 0; left--)
                    set[stream.ReadInt32()] = 0;
                return set;
            case HashtableDataType.Bool:
                return Boxed.Value(stream.ReadBoolean());
            case HashtableDataType.BoolArray:
                var flags = new bool[stream.ReadCount(1)];
                for (int i = 0; i < flags.Length; i++)
                    flags[i] = stream.ReadBoolean();
                return flags;
            case HashtableDataType.String:
                return stream.ReadString();
            case HashtableDataType.Byte:
                return Boxed.Value(stream.ReadByte());
            case HashtableDataType.Int64:
                return stream.ReadInt64();
            case HashtableDataType.Int64Array:
                var longs = new long[stream.ReadCount(8)];
                BinaryPrimitives.ReverseEndianness(MemoryMarshal.Cast<byte, long>(stream.ReadSpan(8 * longs.Length)), longs);
                return longs;
            default:
                throw new InvalidDataException($"Trying to read unsupported type {tag} from WriteDataToBytePacker ");
        }
    }

    /// <summary>
    /// The runtime type chooses the tag. Null, enums and other types without a case throw, and by
    /// then the entry's name is already in the stream, so the output is unusable after a failure.
    /// </summary>
    static void WriteValue(BytePacker stream, object? value, int depth)
    {
        switch (value)
        {
            case int number:
                WriteTag(stream, HashtableDataType.Int32);
                stream.Write(number);
                break;
            case int[] numbers:
                WriteTag(stream, HashtableDataType.Int32Array);
                stream.Write(numbers.Length);
                foreach (int number in numbers)
                    stream.Write(number);
                break;
            case float number:
                WriteTag(stream, HashtableDataType.Single);
                stream.Write(number);
                break;
            case float[] numbers:
                WriteTag(stream, HashtableDataType.SingleArray);
                stream.Write(numbers.Length);
                foreach (float number in numbers)
                    stream.Write(number);
                break;
            case DataDictionary inner:
                WriteTag(stream, HashtableDataType.Hashtable);
                Write(stream, inner, depth + 1);
                break;
            case bool flag:
                WriteTag(stream, HashtableDataType.Bool);
                stream.Write(flag);
                break;
            case bool[] flags:
                WriteTag(stream, HashtableDataType.BoolArray);
                stream.Write(flags.Length);
                foreach (bool flag in flags)
                    stream.Write(flag);
                break;
            case string text:
                WriteTag(stream, HashtableDataType.String);
                stream.Write(text);
                break;
            case byte number:
                WriteTag(stream, HashtableDataType.Byte);
                stream.Write(number);
                break;
            case long number:
                WriteTag(stream, HashtableDataType.Int64);
                stream.Write(number);
                break;
            case long[] numbers:
                WriteTag(stream, HashtableDataType.Int64Array);
                stream.Write(numbers.Length);
                foreach (long number in numbers)
                    stream.Write(number);
                break;
            default:
                throw new ArgumentException(
                    $"Trying to write '{value}' of unsupported type '{value?.GetType().Name}' in WriteDataToBytePacker");
        }
    }

    static void WriteTag(BytePacker stream, HashtableDataType tag) => stream.Write((byte)tag);

    /// <summary>
    /// The outermost dictionary has depth 0, so 64 passes and 65 throws. This bounds the recursion,
    /// which could otherwise exhaust the stack.
    /// </summary>
    static void CheckDepth(int depth)
    {
        if (depth > MaxDepth)
            throw new InvalidDataException($"Data dictionaries are nested deeper than {MaxDepth}.");
    }
}

/// <summary>The type tag before each value of an encoded data dictionary.</summary>
public enum HashtableDataType : byte
{
    /// <summary>
    /// These numbers are part of the encoded data, so renumbering them would make existing packages
    /// decode wrongly.
    /// </summary>
    Int32 = 0,
    Int32Array = 1,
    Single = 2,
    SingleArray = 3,
    /// <summary>A set of numbers, decoded as a dictionary with the value 0 for each.</summary>
    Int32HashtableKeysOnly = 4,
    Bool = 5,
    BoolArray = 6,
    String = 7,
    Hashtable = 8,
    Byte = 9,
    Int64 = 10,
    Int64Array = 11,
}

/// <summary>
/// Caches the names in data dictionaries, because a few hundred names are used in all objects. The cache has a fixed size, and new names
/// replace older ones with the same hash.
/// </summary>
static class Names
{
    const int MaxCachedLength = 32;

    static readonly string?[] cache = new string?[1024];

    public static string Read(BytePacker stream)
    {
        var bytes = stream.ReadSpan(stream.Read7BitEncodedInt());
        // Long names are decoded anew each time, which bounds the memory that the cache can hold.
        if (bytes.Length > MaxCachedLength)
            return Encoding.UTF8.GetString(bytes);

        // This is the 32-bit FNV-1a hash, which relies on the multiplication wrapping around.
        uint hash = 2166136261;
        foreach (byte next in bytes)
            hash = (hash ^ next) * 16777619;
        // Mixes the upper half into the lower, since the remainder by 1024 keeps only the lowest
        // 10 bits. The name "a" has the hash 0xE40C292C and gets slot 288.
        ref string? slot = ref cache[(hash ^ hash >> 16) % cache.Length];
        // Reads the slot once, so that the string compared is also the one returned, even if
        // another thread replaces the entry meanwhile.
        string? name = slot;
        // Different names can share a slot, so the text must be compared. Ascii.Equals is false
        // for bytes beyond ASCII, so such names are decoded every time.
        if (name != null && Ascii.Equals(bytes, name))
            return name;
        return slot = Encoding.UTF8.GetString(bytes);
    }
}
