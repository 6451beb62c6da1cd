/*
 * Checks how parameter tables turn into bytes and back, and how reading copes with broken or
 * hostile-sized input. Tests either let MessageWriter build an event or spell out its bytes by
 * hand, then pass them to Read, which drops the first two bytes and parses the rest as a table.
 * Since tables hold nested tables and arrays, Describe turns both sides into text that can be
 * compared.
 */
using System.Diagnostics;
using CsCheck;
using Pavuro.Model;

namespace Pavuro.Network.Tests;

public class MessageTest
{
    /// <summary>
    /// The keys are deliberately unsorted and include 0 and 255, so a reader or writer that sorts
    /// them is noticed.
    /// </summary>
    static readonly ParameterTable everything = new()
    {
        { 22, int.MinValue }, { 1, (byte)200 }, { 255, true }, { 0, false }, { 3, (short)-2 }, { 4, long.MaxValue },
        { 5, 0.1f }, { 6, 0.1 }, { 7, "Grüße, 世界" }, { 8, "" }, { 9, new byte[] { 1, 2, 3 } }, { 10, new[] { 1, -1 } },
        { 11, new[] { 1.5f, float.NaN } }, { 12, new[] { true, false } }, { 13, new[] { "a", "b" } }, { 14, new[] { 5L } },
        { 15, new ParameterTable { { 4, 17 }, { 0, new ParameterTable() } } },
        { 16, new OrderedDictionary<int, object> { { 9, "nine" }, { -3, new ParameterTable { { 1, 2f } } } } },
        { 17, new DataDictionary { { "z", 1 }, { "a", new DataDictionary { { "test", 2.5f }, { "st", (byte)4 } } } } },
        { 18, new byte[200_000] },
    };

    [Fact]
    public void Message_AllValueTypes_KeepsTypesAndOrder()
    {
        var read = Read(new MessageWriter().Event(7, everything));
        Assert.Equal(Describe(everything), Describe(read));
    }

    [Fact]
    public void Message_EnumValues_AreSentAsNumbers()
    {
        // The enum's underlying type decides what is sent: Delivery arrives as a byte and
        // StatusCode as an int. Reading the int 1024 as a byte throws, as does the absent key 3.
        var read = Read(new MessageWriter().Event(7, new() { { 1, Delivery.Sequenced }, { 2, StatusCode.Connect } }));
        Assert.IsType<byte>(read[1]);
        Assert.Equal(Delivery.Sequenced, read.Get<Delivery>(1));
        Assert.Equal(1024, read.Get<int>(2));
        Assert.Equal(StatusCode.Connect, read.Get<StatusCode>(2));
        Assert.Throws<ParameterException>(() => read.Get<byte>(2));
        Assert.Throws<ParameterException>(() => read.Get<int>(3));
    }

    [Fact]
    public void ReadTable_InvalidData_ThrowsWithoutUsingMuchMemory()
    {
        // 400 bytes can't hold the 200,000-byte array at key 18, so even the unchanged bytes
        // announce more than they contain.
        byte[] good = new MessageWriter().Event(7, everything).ToArray().AsSpan(0, 400).ToArray();
        // Changes start at index 2 because Read skips the first two bytes, and at least three
        // bytes remain. The copy keeps the shared array intact between samples.
        var mutated = Gen.Select(Gen.Int[0, 60], Gen.Int[2, 399], Gen.Byte, Gen.Int[1, 400]).Select((from, at, value, length) =>
        {
            byte[] bytes = good.ToArray();
            bytes[at] = value;
            bytes[2 + from] ^= value;
            return bytes[..Math.Max(3, length)];
        });
        Gen.OneOf(mutated, Gen.Byte.Array[3, 300]).Sample(bytes =>
        {
            // A false result fails the sample, so a short message that claims a huge length must
            // be rejected before memory is reserved for it. Exceptions other than
            // MalformedMessageException fail it too.
            long before = GC.GetAllocatedBytesForCurrentThread();
            try
            {
                Read(bytes);
            }
            catch (MalformedMessageException)
            {
            }
            return GC.GetAllocatedBytesForCurrentThread() - before < 200_000;
        }, iter: 100_000, threads: 1);
    }

    [Fact]
    public void ReadTable_InvalidUtf8_Throws() => Assert.Throws<MalformedMessageException>(() => Read([3, 7, 1, 0, 8, 2, 0xFF, 0xFF]));

    /// <summary>Such names arrive in each frame and shouldn't be allocated again.</summary>
    [Fact]
    public void ReadTable_TwoNamesWithEqualHashes_StayCached()
    {
        string name = ReadName("health");
        for (int i = 0; i < 5000; i++)
        {
            // Assert.Same compares references, so "health" must still be the same string object
            // after each of the 5000 other names.
            ReadName($"armour {i}");
            Assert.Same(name, ReadName("health"));
        }

        static string ReadName(string name) => Read(new MessageWriter().Event(7, new() { { 1, name } })).Get<string>(1);
    }

    /// <summary>Uses keys that would all have the same hash in a plain dictionary.</summary>
    [Fact]
    public void ReadTable_KeysWithEqualHashes_IsNotSlower()
    {
        const int Count = 40_000, Places = 43_627;
        // Multiples of 43,627 all leave remainder 0 when divided by it. The fastest of three runs
        // counts, so that a busy machine doesn't fail the test.
        Assert.InRange(Enumerable.Range(0, 3).Min(_ => Time(Places)), 0, 100 + 10 * Time(1));

        static double Time(int distance)
        {
            // The count is sent in groups of 7 bits, lowest first, with 0x80 marking that more
            // follow: 40,000 becomes 192, 184, 2. Each entry has four key bytes and a single byte
            // for its value.
            byte[] message = [3, 7, 1, 0, 16, Count & 0x7F | 0x80, Count >> 7 & 0x7F | 0x80, Count >> 14,
                .. Enumerable.Range(0, Count).SelectMany(i => (byte[])[.. BitConverter.GetBytes(i * distance), 1])];
            long start = Stopwatch.GetTimestamp();
            Assert.Equal(Count, Read(message).Get<OrderedDictionary<int, object>>(0).Count);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
    }

    [Fact]
    public void Tables_NestedTooDeep_Throw()
    {
        // Each level is a table with one entry, another table (type 15).
        byte[] deep = [3, 7, .. Enumerable.Repeat<byte[]>([1, 0, 15], 100_000).SelectMany(level => level)];
        // A stack overflow would end the whole test process, so the reader has to stop at a depth
        // limit.
        Assert.Throws<MalformedMessageException>(() => Read(deep));
        var table = new ParameterTable();
        for (int i = 0; i < 20; i++)
            table = new() { { 1, table } };
        Assert.Throws<ArgumentException>(() => new MessageWriter().Event(7, table));
    }

    static ParameterTable Read(ReadOnlySpan<byte> message) => new MessageBody(message[2..]).ReadTable();

    /// <summary>
    /// Different brackets keep the three table types apart, and type names reveal a changed number
    /// type: { 4, 17 } gives "{4:Int32 17}". Arrays show ten elements at most, then their length.
    /// Null isn't supported.
    /// </summary>
    static string Describe(object? value) => value switch
    {
        ParameterTable table => "{" + Join(table) + "}",
        OrderedDictionary<int, object> table => "<" + Join(table) + ">",
        DataDictionary table => "(" + Join(table) + ")",
        Array array => value.GetType().Name + string.Join(",", array.Cast<object>().Take(10)) + array.Length,
        _ => $"{value!.GetType().Name} {value}",
    };

    static string Join<TKey, TValue>(IEnumerable<KeyValuePair<TKey, TValue>> entries) =>
        string.Join(",", entries.Select(entry => entry.Key + ":" + Describe(entry.Value)));
}
