using System.Buffers.Binary;
using System.Text;

namespace Pavuro.Model;

/// <summary>
/// A growable byte stream for all data that clients and servers exchange, with one position for reading and writing. Numbers are
/// big-endian. Strings are stored as their length in UTF-8 bytes (7 bits per byte) and these bytes.
/// </summary>
/// <remarks>Writing overwrites existing bytes at the position and appends the rest. It never inserts.</remarks>
public sealed class BytePacker
{
    const int DefaultCapacity = 32;

    const string EndReached = "The end of the stream is reached.";
    const string BeyondEnd = "The number of bytes to read exceeds the stream's length.";

    byte[] buffer;
    int length;
    int position;

    public BytePacker() : this(DefaultCapacity)
    {
    }

    /// <param name="capacity">The expected number of bytes, to avoid reallocations.</param>
    public BytePacker(int capacity) => buffer = new byte[capacity];

    /// <summary>A stream with a copy of the bytes, positioned at the start.</summary>
    public BytePacker(byte[] buffer)
    {
        CheckPresent(buffer);
        this.buffer = buffer.AsSpan().ToArray();
        length = buffer.Length;
    }

    /// <inheritdoc cref="BytePacker(byte[])"/>
    public BytePacker(byte[] buffer, int index, int count)
    {
        CheckRun(buffer, index, count);
        this.buffer = buffer.AsSpan(index, count).ToArray();
        length = count;
    }

    public int Length => length;

    public int Position
    {
        get => position;
        set
        {
            if (value < 0)
                throw new ArgumentOutOfRangeException(nameof(value), "The Position has to be a non negative number.");
            if (value > length)
                throw new ArgumentOutOfRangeException(nameof(value), "The Position cannot exceed the length of the stream.");
            position = value;
        }
    }

    /// <summary>The number of unread bytes.</summary>
    public int Remaining => length - position;

    /// <summary>The whole content, regardless of the position.</summary>
    public byte[] ToArray() => buffer.AsSpan(0, length).ToArray();

    public void Write(byte value) => Claim(1)[0] = value;

    public void Write(bool value) => Claim(1)[0] = value ? (byte)1 : (byte)0;

    public void Write(ushort value) => BinaryPrimitives.WriteUInt16BigEndian(Claim(2), value);

    public void Write(short value) => BinaryPrimitives.WriteInt16BigEndian(Claim(2), value);

    public void Write(uint value) => BinaryPrimitives.WriteUInt32BigEndian(Claim(4), value);

    public void Write(int value) => BinaryPrimitives.WriteInt32BigEndian(Claim(4), value);

    public void Write(ulong value) => BinaryPrimitives.WriteUInt64BigEndian(Claim(8), value);

    public void Write(long value) => BinaryPrimitives.WriteInt64BigEndian(Claim(8), value);

    public void Write(float value) => BinaryPrimitives.WriteSingleBigEndian(Claim(4), value);

    public void Write(string value)
    {
        if (value == null)
            throw new ArgumentNullException(nameof(value), "The string cannot be null.");
        int size = Encoding.UTF8.GetByteCount(value);
        Write7BitEncodedInt(size);
        Encoding.UTF8.GetBytes(value, Claim(size));
    }

    /// <summary>Writes the bytes without their count.</summary>
    public void Write(byte[] buffer)
    {
        CheckPresent(buffer);
        Write(buffer.AsSpan());
    }

    /// <inheritdoc cref="Write(byte[])"/>
    public void Write(byte[] buffer, int index, int count)
    {
        CheckRun(buffer, index, count);
        Write(buffer.AsSpan(index, count));
    }

    /// <inheritdoc cref="Write(byte[])"/>
    public void Write(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Claim(bytes.Length));

    /// <summary>Seven bits per byte, lowest first. The high bit marks that more bytes follow.</summary>
    public void Write7BitEncodedInt(int value)
    {
        uint rest = (uint)value;
        while (rest >= 0x80)
        {
            Write((byte)(rest | 0x80));
            rest >>= 7;
        }
        Write((byte)rest);
    }

    public byte ReadByte() => Take(1, EndReached)[0];

    public bool ReadBoolean() => ReadByte() != 0;

    public ushort ReadUInt16() => BinaryPrimitives.ReadUInt16BigEndian(Take(2, EndReached));

    public short ReadInt16() => BinaryPrimitives.ReadInt16BigEndian(Take(2, EndReached));

    public uint ReadUInt32() => BinaryPrimitives.ReadUInt32BigEndian(Take(4, EndReached));

    public int ReadInt32() => BinaryPrimitives.ReadInt32BigEndian(Take(4, EndReached));

    public ulong ReadUInt64() => BinaryPrimitives.ReadUInt64BigEndian(Take(8, EndReached));

    public long ReadInt64() => BinaryPrimitives.ReadInt64BigEndian(Take(8, EndReached));

    public float ReadSingle() => BinaryPrimitives.ReadSingleBigEndian(Take(4, BeyondEnd));

    public string ReadString() => Encoding.UTF8.GetString(ReadSpan(Read7BitEncodedInt()));

    public byte[] ReadBytes(int count) => ReadSpan(count).ToArray();

    /// <summary>Returns the next bytes without copying them. They are valid until the next write.</summary>
    public ReadOnlySpan<byte> ReadSpan(int count)
    {
        if (count < 0)
            throw new OverflowException();
        return Take(count, BeyondEnd);
    }

    /// <summary>
    /// Reads a count of elements that each take at least <paramref name="width"/> bytes. Throws if they can't fit into the rest of the
    /// stream, so that callers never allocate memory for missing data.
    /// </summary>
    public int ReadCount(int width)
    {
        int count = ReadInt32();
        if (count < 0 || (long)count * width > Remaining)
            throw new EndOfStreamException(BeyondEnd);
        return count;
    }

    public int Read7BitEncodedInt()
    {
        int result = 0;
        for (int shift = 0; shift < 35; shift += 7)
        {
            byte next = ReadByte();
            result |= (next & 0x7F) << shift;
            if (next < 0x80)
                return result;
        }
        throw new FormatException("Error in the byte stream, too many bytes to fit into an integer.");
    }

    /// <summary>Removes bytes at the position.</summary>
    public void Delete(int count) => Delete(position, count);

    /// <summary>Removes bytes, and sets the position to <paramref name="index"/>.</summary>
    public void Delete(int index, int count)
    {
        CheckIndexAndCount(index, count);
        if (count > length - index)
            throw new ArgumentException("The number of bytes to delete exceeds the stream's length.");
        buffer.AsSpan(index + count, length - index - count).CopyTo(buffer.AsSpan(index));
        length -= count;
        position = index;
    }

    public void Clear() => Delete(0, length);

    ReadOnlySpan<byte> Take(int count, string messageWhenShort)
    {
        if (count > length - position)
            throw new EndOfStreamException(messageWhenShort);
        var taken = new ReadOnlySpan<byte>(buffer, position, count);
        position += count;
        return taken;
    }

    /// <summary>Advances by the given number of bytes, which the caller fills. The stream grows if necessary.</summary>
    Span<byte> Claim(int count)
    {
        int start = position, end = checked(start + count);
        if (end > buffer.Length)
            Array.Resize(ref buffer, (int)Math.Max(end, Math.Min(Math.Max(2L * buffer.Length, DefaultCapacity), Array.MaxLength)));
        length = Math.Max(length, end);
        position = end;
        return buffer.AsSpan(start, count);
    }

    static void CheckPresent(byte[] buffer)
    {
        if (buffer == null)
            throw new ArgumentNullException(nameof(buffer), "The buffer cannot be null.");
    }

    static void CheckIndexAndCount(int index, int count)
    {
        if (index < 0)
            throw new ArgumentOutOfRangeException(nameof(index), "The index has to be a non negative number.");
        if (count < 0)
            throw new ArgumentOutOfRangeException(nameof(count), "The count has to be a non negative number.");
    }

    static void CheckRun(byte[] buffer, int index, int count)
    {
        CheckPresent(buffer);
        CheckIndexAndCount(index, count);
        if (count > buffer.Length - index)
            throw new ArgumentException("The number of bytes to copy exceeds the buffers length.");
    }
}
