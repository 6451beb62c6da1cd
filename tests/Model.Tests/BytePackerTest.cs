/*
 * Checks BytePacker, a stream of bytes in memory with a position that reads and writes share.
 * Values pairs each write with its read and the bytes between them, and Errors lists steps that
 * must fail without changing the stream. Other tests cover edits in the middle, counts and lengths
 * that the data can't hold, and random texts. Expected bytes are written as hex text, so a change
 * of the format fails even if reading and writing still match.
 */
using CsCheck;

namespace Pavuro.Model.Tests;

public class BytePackerTest
{
    /// <summary>
    /// Each row has the bytes, the write, the read and the value. Numbers start with the highest
    /// byte: 258 is 00 00 01 02. The 7-bit form starts with the lowest seven bits, and a set high
    /// bit means that more follow: 300 is 2 * 128 + 44, so AC (44 + 128), then 02. A text starts
    /// with its length in UTF-8 bytes, which is 3 for one "∞".
    /// </summary>
    public static TheoryData<string, Action<BytePacker>, Func<BytePacker, object>, object> Values => new()
    {
        { "07", s => s.Write((byte)7), s => s.ReadByte(), (byte)7 },
        { "01", s => s.Write(true), s => s.ReadBoolean(), true },
        { "FF FE", s => s.Write((short)-2), s => s.ReadInt16(), (short)-2 },
        { "FF FE", s => s.Write((ushort)65534), s => s.ReadUInt16(), (ushort)65534 },
        { "00 00 01 02", s => s.Write(258), s => s.ReadInt32(), 258 },
        { "FF FF FF FF", s => s.Write(uint.MaxValue), s => s.ReadUInt32(), uint.MaxValue },
        { "80 00 00 00 00 00 00 01", s => s.Write(long.MinValue + 1), s => s.ReadInt64(), long.MinValue + 1 },
        { "00 00 00 00 00 00 01 00", s => s.Write(256UL), s => s.ReadUInt64(), 256UL },
        { "3F 80 00 00", s => s.Write(1f), s => s.ReadSingle(), 1f },
        { "03 61 62 63", s => s.Write("abc"), s => s.ReadString(), "abc" },
        { "00", s => s.Write(""), s => s.ReadString(), "" },
        { "03 E2 88 9E", s => s.Write("∞"), s => s.ReadString(), "∞" },
        { "00", s => s.Write7BitEncodedInt(0), s => s.Read7BitEncodedInt(), 0 },
        { "7F", s => s.Write7BitEncodedInt(127), s => s.Read7BitEncodedInt(), 127 },
        { "80 01", s => s.Write7BitEncodedInt(128), s => s.Read7BitEncodedInt(), 128 },
        { "AC 02", s => s.Write7BitEncodedInt(300), s => s.Read7BitEncodedInt(), 300 },
        { "FF FF FF FF 0F", s => s.Write7BitEncodedInt(-1), s => s.Read7BitEncodedInt(), -1 },
    };

    /// <summary>
    /// The rows contain delegates, which a test runner can't store as text, so they are listed when
    /// the test runs and not during discovery.
    /// </summary>
    [Theory, MemberData(nameof(Values), DisableDiscoveryEnumeration = true)]
    public void Value_WrittenAndRead_HasExpectedBytes(string bytes, Action<BytePacker> write, Func<BytePacker, object> read, object value)
    {
        var stream = new BytePacker();
        write(stream);
        Assert.Equal(bytes, Hex.Text(stream.ToArray()));

        // Writing leaves the position at the end, so it has to go back first. Reading must then
        // use up exactly the bytes written.
        stream.Position = 0;
        Assert.Equal(value, read(stream));
        Assert.Equal(stream.Length, stream.Position);

        // Truncated data always throws.
        for (int length = 0; length < stream.Length; length++)
            Assert.Throws<EndOfStreamException>(() => read(new BytePacker(stream.ToArray(), 0, length)));
    }

    [Fact]
    public void Write_InsideStream_OverwritesAndAppends()
    {
        var stream = new BytePacker([1, 2, 3]) { Position = 1 };
        // The four bytes replace the 2 and the 3 and add two more, so the position ends at the new
        // length, 5.
        stream.Write(258);
        Assert.Equal("01 00 00 01 02", Hex.Text(stream.ToArray()));
        Assert.Equal(5, stream.Position);

        // Removes two bytes from index 1 and puts the position there, not at 5 - 2 = 3, so the
        // next write goes on where the bytes were removed.
        stream.Delete(1, 2);
        Assert.Equal("01 01 02", Hex.Text(stream.ToArray()));
        Assert.Equal(1, stream.Position);
        // Takes three bytes from index 1, so the 7 is skipped. 08 and 09 replace old bytes, and 0A
        // is appended.
        stream.Write(new byte[] { 7, 8, 9, 10 }, 1, 3);
        Assert.Equal("01 08 09 0A", Hex.Text(stream.ToArray()));

        stream.Clear();
        Assert.Equal((0, 0), (stream.Length, stream.Position));
    }

    [Fact]
    public void Constructor_ArrayModifiedLater_KeepsOriginalBytes()
    {
        byte[] bytes = [1, 2, 3];
        var stream = new BytePacker(bytes);
        // A change to the caller's array must not reach the stream, so the stream needs its own
        // copy.
        bytes[0] = 9;
        Assert.Equal(1, stream.ReadByte());
        // A 2 is read as true, though true is written as 01.
        Assert.True(new BytePacker([2]).ReadBoolean());
    }

    /// <summary>
    /// The steps run on a stream of three bytes. ReadInt32 and ReadSingle both lack one byte but
    /// report it with different messages. Index 1 plus int.MaxValue doesn't fit into an int, and
    /// must still be found too long. An empty message accepts whatever text the runtime gives.
    /// </summary>
    public static TheoryData<Type, string, Action<BytePacker>> Errors => new()
    {
        { typeof(EndOfStreamException), "The end of the stream is reached.", s => s.ReadInt32() },
        { typeof(EndOfStreamException), "The number of bytes to read exceeds the stream's length.", s => s.ReadSingle() },
        { typeof(EndOfStreamException), "The number of bytes to read exceeds the stream's length.", s => s.ReadBytes(int.MaxValue) },
        { typeof(OverflowException), "", s => s.ReadBytes(-1) },
        { typeof(ArgumentNullException), "The buffer cannot be null.", s => s.Write((byte[])null!) },
        { typeof(ArgumentNullException), "The string cannot be null.", s => s.Write((string)null!) },
        { typeof(ArgumentOutOfRangeException), "The index has to be a non negative number.", s => s.Write([1], -1, 0) },
        { typeof(ArgumentOutOfRangeException), "The count has to be a non negative number.", s => s.Write([1], 0, -1) },
        { typeof(ArgumentException), "The number of bytes to copy exceeds the buffers length.", s => s.Write([1], 1, int.MaxValue) },
        { typeof(ArgumentException), "The number of bytes to delete exceeds the stream's length.", s => s.Delete(1, 3) },
        { typeof(ArgumentOutOfRangeException), "The Position has to be a non negative number.", s => s.Position = -1 },
        { typeof(ArgumentOutOfRangeException), "The Position cannot exceed the length of the stream.", s => s.Position = 4 },
    };

    [Theory, MemberData(nameof(Errors), DisableDiscoveryEnumeration = true)]
    public void Operation_InvalidArguments_LeavesStreamUnchanged(Type error, string message, Action<BytePacker> step)
    {
        var stream = new BytePacker([1, 2, 3]);
        var thrown = Assert.Throws(error, () => step(stream));
        // An ArgumentException can add the parameter's name to its message, so just the start is
        // compared.
        Assert.StartsWith(message, thrown.Message);
        Assert.Equal(0, stream.Position);
        Assert.Equal("01 02 03", Hex.Text(stream.ToArray()));
    }

    [Fact]
    public void ReadString_LengthOverFiveBytes_Throws()
    {
        // An integer of 32 bits needs at most five bytes of seven bits each. The fifth byte here,
        // 8F, has its high bit set and asks for a sixth.
        var error = Assert.Throws<FormatException>(() => new BytePacker(Hex.Bytes("FF FF FF FF 8F 01")).ReadString());
        Assert.Equal("Error in the byte stream, too many bytes to fit into an integer.", error.Message);
    }

    /// <summary>
    /// The count times the width has to fit into the bytes left: 3 * 2 = 6 is more than 3. In 32
    /// bits, 2,147,483,647 * 8 would wrap to -8 and seem to fit, as would the count -1.
    /// </summary>
    [Theory]
    [InlineData("00 00 00 03 01 02 03", 1, true)]
    [InlineData("00 00 00 03 01 02 03", 2, false)]
    [InlineData("FF FF FF FF", 1, false)]
    [InlineData("7F FF FF FF 01 02", 8, false)]
    public void ReadCount_MoreThanRemainingBytes_Throws(string bytes, int width, bool fits)
    {
        var stream = new BytePacker(Hex.Bytes(bytes));
        if (fits)
            Assert.Equal(3, stream.ReadCount(width));
        else
            Assert.Throws<EndOfStreamException>(() => stream.ReadCount(width));
    }

    /// <summary>
    /// Encoding replaces an unpaired surrogate with U+FFFD, so the text read is compared with the
    /// sample after its own way through UTF-8.
    /// </summary>
    [Fact]
    public void Text_WrittenAndRead_IsEqual() => Gen.String.Sample(text =>
    {
        var stream = new BytePacker();
        stream.Write(text);
        stream.Position = 0;
        // Unpaired surrogates can't be encoded.
        Assert.Equal(System.Text.Encoding.UTF8.GetString(System.Text.Encoding.UTF8.GetBytes(text)), stream.ReadString());
    }, iter: 2000, threads: 1);
}
