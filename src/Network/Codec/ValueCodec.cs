/*
 * Encodes and decodes message entries as a tag followed by the value's bytes, with one codec class
 * for each shape of type. ValueCodec.Of picks the class by reflection, and the codecs for
 * nullables, arrays and maps call it again for their inner type while they are created, so int?[]
 * becomes a chain of three. Records leave that chain and hand their content to MessageCodec.
 * Reading always starts with the tag, and after a mismatch the reader must stand behind the
 * unwanted value, ready for the next entry.
 */
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.Json;
using Pavuro.Model;

namespace Pavuro.Network;

/// <summary>Encodes and decodes values of one type.</summary>
abstract class ValueCodec<T>
{
    public abstract void Write(MessageWriter writer, T value);

    /// <summary>Returns false if the value has another type, and skips it.</summary>
    public abstract bool TryRead(ref MessageReader reader, [MaybeNullWhen(false)] out T value);

    /// <summary>
    /// For places where an entry can't be left out, such as the elements of arrays and maps: a
    /// wrong type becomes an exception here instead of false.
    /// </summary>
    public T Read(ref MessageReader reader) =>
        TryRead(ref reader, out var value) ? value : throw new ParameterException($"Entry isn't of type {typeof(T).Name}");
}

static class ValueCodec
{
    // Types that <see cref="MessageWriter.WriteValue"/> supports directly.
    static readonly HashSet<Type> supported =
    [
        typeof(string), typeof(byte[]), typeof(int[]), typeof(long[]), typeof(float[]), typeof(bool[]), typeof(string[]),
        typeof(ParameterTable), typeof(DataDictionary), typeof(object),
    ];

    /// <summary>
    /// Creates a new codec on each call and caches nothing, so callers should keep the result, as
    /// the nested codecs do in their fields. JsonCodec isn't among the choices; it has to be
    /// created explicitly.
    /// </summary>
    public static ValueCodec<T> Of<T>()
    {
        var type = typeof(T);
        // The order of the cases matters. Bool is also primitive, nullables are also value types,
        // and int[] is also an array, so each must be caught before the more general case. For
        // example, int[] gets TaggedCodec, but short[] gets ArrayCodec with NumberCodec inside. A
        // generic class that gets this far is taken for an OrderedDictionary with int keys, and
        // only its second type argument is looked at.
        var (form, argument) = type switch
        {
            _ when type == typeof(bool) => (typeof(BoolCodec), null),
            _ when Nullable.GetUnderlyingType(type) is { } value => (typeof(NullableCodec<>), value),
            { IsPrimitive: true } or { IsEnum: true } => (typeof(NumberCodec<>), type),
            { IsValueType: true } when type.IsAssignableTo(typeof(IPacked<>).MakeGenericType(type)) => (typeof(PackedCodec<>), type),
            { IsValueType: true } => (typeof(RecordCodec<>), type),
            _ when supported.Contains(type) => (typeof(TaggedCodec<>), type),
            { IsArray: true } => (typeof(ArrayCodec<>), type.GetElementType()),
            { IsGenericType: true } => (typeof(IntMapCodec<>), type.GetGenericArguments()[1]),
            _ => (typeof(RecordCodec<>), type),
        };
        return (ValueCodec<T>)Activator.CreateInstance(argument == null ? form : form.MakeGenericType(argument))!;
    }
}

sealed class BoolCodec : ValueCodec<bool>
{
    /// <summary>
    /// The tag itself is the value; no bytes follow it.
    /// </summary>
    public override void Write(MessageWriter writer, bool value) => writer.WriteTag(value ? ValueTag.True : ValueTag.False);

    public override bool TryRead(ref MessageReader reader, out bool value)
    {
        var tag = reader.ReadTag();
        value = tag == ValueTag.True;
        if (tag is ValueTag.True or ValueTag.False)
            return true;
        // The tag is already consumed, so the rest of the foreign value has to be read too, or the
        // next read would start in its middle.
        reader.ReadValue(tag);
        return false;
    }
}

/// <summary>Numbers, and enums as their numbers.</summary>
sealed class NumberCodec<T> : ValueCodec<T> where T : unmanaged
{
    /// <summary>
    /// An enum has the type code of its underlying type, so one based on byte is sent as a Byte.
    /// Types not listed, such as uint or char, throw here; this surfaces inside a
    /// TypeInitializationException, at the latest when the first value is written or read.
    /// </summary>
    static readonly ValueTag tag = Type.GetTypeCode(typeof(T)) switch
    {
        TypeCode.Byte => ValueTag.Byte,
        TypeCode.Int16 => ValueTag.Int16,
        TypeCode.Int32 => ValueTag.Int32,
        TypeCode.Int64 => ValueTag.Int64,
        TypeCode.Single => ValueTag.Single,
        TypeCode.Double => ValueTag.Double,
        _ => throw new NotSupportedException($"Messages can't contain {typeof(T).Name}"),
    };

    public override void Write(MessageWriter writer, T value)
    {
        writer.WriteTag(tag);
        // Copies the number as it lies in memory, in the machine's byte order.
        MemoryMarshal.Write(writer.Take(Unsafe.SizeOf<T>()), value);
    }

    public override bool TryRead(ref MessageReader reader, out T value)
    {
        bool fits = reader.Expect(tag);
        value = fits ? MemoryMarshal.Read<T>(reader.Take(Unsafe.SizeOf<T>())) : default;
        return fits;
    }
}

sealed class PackedCodec<T> : ValueCodec<T> where T : struct, IPacked<T>
{
    /// <summary>
    /// Upper limit for the bytes of one packed value. A type that needs more can't be written.
    /// </summary>
    const int MaxSize = 64;

    public override void Write(MessageWriter writer, T value)
    {
        Span<byte> bytes = stackalloc byte[MaxSize];
        // Write fills the span first and returns how many bytes it used; only these are sent.
        writer.WriteBytes(bytes[..value.Write(bytes)]);
    }

    public override bool TryRead(ref MessageReader reader, out T value)
    {
        bool fits = reader.Expect(ValueTag.Bytes);
        // The length isn't checked here, so T.Read has to cope with whatever number of bytes
        // arrived.
        value = fits ? T.Read(reader.ReadBytes()) : default;
        return fits;
    }
}

sealed class NullableCodec<T> : ValueCodec<T?> where T : struct
{
    readonly ValueCodec<T> form = ValueCodec.Of<T>();

    /// <summary>
    /// Null has no encoding: it throws here, so the caller must leave such entries out. Other
    /// values look exactly like those of the plain type.
    /// </summary>
    public override void Write(MessageWriter writer, T? value) => form.Write(writer, value!.Value);

    public override bool TryRead(ref MessageReader reader, out T? value)
    {
        bool fits = form.TryRead(ref reader, out var number);
        value = fits ? number : null;
        return fits;
    }
}

sealed class TaggedCodec<T> : ValueCodec<T> where T : class
{
    public override void Write(MessageWriter writer, T value) => writer.WriteValue(value);

    public override bool TryRead(ref MessageReader reader, [MaybeNullWhen(false)] out T value)
    {
        // Reads the whole value whatever its type, so it is already skipped if the cast fails.
        // With object as T, any value other than null fits.
        value = reader.ReadValue(reader.ReadTag()) as T;
        return value != null;
    }
}

/// <summary>A record as JSON text.</summary>
/// <param name="isOptional">Whether empty text is read as null.</param>
sealed class JsonCodec<T>(bool isOptional) : ValueCodec<T>
{
    public override void Write(MessageWriter writer, T value) => writer.WriteValue(JsonText.Of(value));

    public override bool TryRead(ref MessageReader reader, [MaybeNullWhen(false)] out T value)
    {
        string? text = reader.ReadValue(reader.ReadTag()) as string;
        try
        {
            // With isOptional, empty text gives null and still returns true, so callers must
            // expect null despite the success. Without it, empty text goes to the JSON reader like
            // any other.
            value = text == null || isOptional && text.Length == 0 ? default : JsonText.Read<T>(text);
        }
        catch (JsonException exception)
        {
            // Invalid JSON is reported with the same exception type as an entry of the wrong type,
            // so callers can handle both alike.
            throw new ParameterException($"Invalid JSON for {typeof(T).Name}: {exception.Message}");
        }
        return text != null;
    }
}

/// <summary>A record as a table.</summary>
sealed class RecordCodec<T> : ValueCodec<T> where T : notnull
{
    public override void Write(MessageWriter writer, T value)
    {
        // MessageCodec writes only the content, so the tag must come first, just as TryRead
        // consumes it before handing over.
        writer.WriteTag(ValueTag.ByteTable);
        MessageCodec<T>.Write(writer, value);
    }

    public override bool TryRead(ref MessageReader reader, [MaybeNullWhen(false)] out T value)
    {
        bool fits = reader.Expect(ValueTag.ByteTable);
        value = fits ? MessageCodec<T>.Read(ref reader) : default;
        return fits;
    }
}

/// <summary>An ordered list, with the keys 0, 1, 2 …</summary>
sealed class ArrayCodec<T> : ValueCodec<T[]>
{
    readonly ValueCodec<T> form = ValueCodec.Of<T>();

    public override void Write(MessageWriter writer, T[] value)
    {
        // The same tag as for a record: only the expected type tells the reader which of the two
        // it is.
        writer.WriteTag(ValueTag.ByteTable);
        writer.Enter(value.Length);
        for (int i = 0; i < value.Length; i++)
        {
            // Keys are single bytes, so an array can have 256 elements at most. Index 256 throws
            // an OverflowException instead of wrapping around to key 0.
            writer.WriteByte(checked((byte)i));
            form.Write(writer, value[i]);
        }
        writer.Leave();
    }

    public override bool TryRead(ref MessageReader reader, [MaybeNullWhen(false)] out T[] value)
    {
        value = null;
        if (!reader.Expect(ValueTag.ByteTable))
            return false;
        value = new T[reader.EnterTable()];
        var keys = new KeySet();
        for (int i = 0; i < value.Length; i++)
        {
            // The key is read but not used as an index: elements are placed in order of arrival,
            // so keys 5 and 9 would fill places 0 and 1.
            reader.ReadKey(ref keys);
            // One element of the wrong type fails the whole array with an exception and leaves the
            // rest of the table unread.
            value[i] = form.Read(ref reader);
        }
        reader.Leave();
        return true;
    }
}

/// <summary>Values by number, in their original order.</summary>
sealed class IntMapCodec<T> : ValueCodec<OrderedDictionary<int, T>>
{
    readonly ValueCodec<T> form = ValueCodec.Of<T>();

    public override void Write(MessageWriter writer, OrderedDictionary<int, T> value)
    {
        writer.WriteTag(ValueTag.IntTable);
        writer.Enter(value.Count);
        foreach (var (number, entry) in value)
        {
            writer.WriteInt32(number);
            form.Write(writer, entry);
        }
        writer.Leave();
    }

    public override bool TryRead(ref MessageReader reader, [MaybeNullWhen(false)] out OrderedDictionary<int, T> value)
    {
        value = null;
        if (!reader.Expect(ValueTag.IntTable))
            return false;
        value = new(RandomizedIntComparer.Comparer);
        for (int count = reader.Enter(5); count > 0; count--)
        {
            int number = reader.ReadInt32();
            // The entry is read before TryAdd runs. A repeated number is refused rather than
            // overwriting the first value, so each entry sent ends up in the map.
            if (!value.TryAdd(number, form.Read(ref reader)))
                throw new MalformedMessageException($"Duplicate key {number}");
        }
        reader.Leave();
        return true;
    }
}

/// <summary>
/// Hashes numbers unpredictably. Otherwise a sender could choose numbers with equal hashes, and a single message would keep the reader busy
/// for seconds.
/// </summary>
sealed class RandomizedIntComparer : IEqualityComparer<int>
{
    /// <summary>
    /// Has no state, so all maps share it. Hashes only decide where entries are stored; the
    /// dictionary still lists them in order of insertion.
    /// </summary>
    public static readonly RandomizedIntComparer Comparer = new();

    public bool Equals(int a, int b) => a == b;

    // Uses a random seed for each process.
    public int GetHashCode(int number) => HashCode.Combine(number);
}
