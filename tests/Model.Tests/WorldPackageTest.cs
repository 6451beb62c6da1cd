/*
 * Checks that version 11 of the world format survives writing and reading, byte for byte, and that
 * broken input fails with known exceptions. Small tests compare single values or world objects
 * with hexadecimal text, while the package tests take a whole world from Worlds.Sample through
 * Write and PavuroDataPackage.Read. Both paths end in BytePacker, whose Position says where the
 * next read starts, so a stream that was just written is read through a copy or after setting
 * Position back.
 */
using System.Numerics;

namespace Pavuro.Model.Tests;

public class WorldPackageTest
{
    /// <summary>
    /// The first expected byte is the type code, and the value follows with its highest byte first.
    /// Arrays and dictionaries put a four-byte count before their items, so { 1, -1 } becomes 01,
    /// then 00 00 00 02, then 00 00 00 01 and FF FF FF FF. A string has one length byte instead.
    /// Code 04 is missing here because its value comes back as another type, which a separate test
    /// covers.
    /// </summary>
    public static TheoryData<object, string> Values => new()
    {
        { 100, "00 00 00 00 64" },
        { new[] { 1, -1 }, "01 00 00 00 02 00 00 00 01 FF FF FF FF" },
        { 1f, "02 3F 80 00 00" },
        { new[] { 0f, 1f }, "03 00 00 00 02 00 00 00 00 3F 80 00 00" },
        { true, "05 01" },
        { new[] { true, false }, "06 00 00 00 02 01 00" },
        { "abc", "07 03 61 62 63" },
        { new DataDictionary { ["a"] = (byte)7 }, "08 00 00 00 01 01 61 09 07" },
        { (byte)100, "09 64" },
        { 5L, "0A 00 00 00 00 00 00 00 05" },
        { new[] { -2L }, "0B 00 00 00 01 FF FF FF FF FF FF FF FE" },
    };

    /// <summary>
    /// The rows are created when the test runs, not at discovery, so the runner need not serialise
    /// values such as a DataDictionary.
    /// </summary>
    [Theory, MemberData(nameof(Values), DisableDiscoveryEnumeration = true)]
    public void Data_EachValueType_IsWrittenAndRead(object value, string bytes)
    {
        var stream = new BytePacker();
        BytePackerFunctionsVersion11.WriteDataToBytePacker(stream, new() { ["health"] = value, ["é"] = 1 });
        // The text starts with the count 2, then the length 6 and "health". The length of a name
        // counts UTF-8 bytes, not characters, so "é" has length 2. The second entry also shows
        // that reading the first value stops at the right byte.
        Assert.Equal($"00 00 00 02 06 68 65 61 6C 74 68 {bytes} 02 C3 A9 00 00 00 00 01", Hex.Text(stream.ToArray()));

        var read = ReadData(stream.ToArray());
        Assert.Equal(["health", "é"], read.Keys);
        Assert.Equal(value, read["health"]);
        // The type code must bring back the same type, so that 5L does not return as an int, nor
        // (byte)100 as 100.
        Assert.IsType(value.GetType(), read["health"]);
    }

    /// <summary>
    /// Code 04 holds a count and plain numbers. The numbers 5 and 9 become the keys, with 0 as the
    /// value of both.
    /// </summary>
    [Fact]
    public void ReadData_SetOfNumbers_ReturnsDictionary() => Assert.Equal(
        new Dictionary<int, byte> { [5] = 0, [9] = 0 },
        ReadData(Hex.Bytes("00 00 00 01 01 61 04 00 00 00 02 00 00 00 05 00 00 00 09"))["a"]);

    [Fact]
    public void Data_UnsupportedType_ThrowsWithTypeName()
    {
        // 0C is 12, one above the highest code in Values.
        var error = Assert.Throws<InvalidDataException>(() => ReadData(Hex.Bytes("00 00 00 01 01 61 0C 00")));
        Assert.Equal("Trying to read unsupported type 12 from WriteDataToBytePacker ", error.Message);
        var writeError = Assert.Throws<ArgumentException>(
            () => BytePackerFunctionsVersion11.WriteDataToBytePacker(new(), new() { ["a"] = (short)3 }));
        Assert.Equal("Trying to write '3' of unsupported type 'Int16' in WriteDataToBytePacker", writeError.Message);
        // Two entries have the name "a", and the second one must be refused instead of replacing
        // the first.
        Assert.Throws<ArgumentException>(() => ReadData(Hex.Bytes("00 00 00 02 01 61 05 00 01 61 05 00")));
    }

    [Fact]
    public void WorldObject_WithOwners_KeepsThem()
    {
        // The first byte tells which ids follow: 1 for the owner, 2 for the preview owner, 3 for
        // both. An id of 0 is left out.
        AssertOwners(0, 0, "00");
        AssertOwners(7, 0, "01 00 00 00 07");
        AssertOwners(7, 1234, "03 00 00 00 07 00 00 04 D2");
        AssertOwners(0, 1234, "02 00 00 04 D2");

        static void AssertOwners(int owner, int previewOwner, string bytes)
        {
            var worldObject = new QBWorldObject { OwnerActorNr = owner, PreviewOwnerProfileId = previewOwner };
            var stream = new BytePacker();
            BytePackerFunctionsVersion11.WriteWorldObject(stream, worldObject, false);
            // Without run-time data the object takes 60 bytes whatever its owners are, so they are
            // not stored. The second write repeats these 60 bytes, which puts its additional part
            // at 120.
            Assert.Equal(60, stream.Length);
            BytePackerFunctionsVersion11.WriteWorldObject(stream, worldObject, true);
            Assert.Equal(bytes + " 00 00 00 00", Hex.Text(stream.ToArray()[120..]));

            // The second copy starts at 60, and only this one contains the owners.
            stream.Position = 60;
            var read = new QBWorldObject(PavuroDataHandlerWrapper.GetDataParameters(11, stream, PavuroDataType.WorldObjects, true)!);
            Assert.Equal((owner, previewOwner), (read.OwnerActorNr, read.PreviewOwnerProfileId));
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Package_WrittenAndRead_HasSameBytes(bool withRuntimeData)
    {
        var package = Worlds.Sample(withRuntimeData ? 0 : 3);
        byte[] written = Write(package, withRuntimeData);
        var read = PavuroDataPackage.Read(new(written), withRuntimeData);
        Assert.Equal(written, Write(read, withRuntimeData));

        // Stored packages omit objects that belong to a player of the session, and their content.
        Assert.Equal(withRuntimeData ? 8 : 6, read.WorldObjects.Count);
        Assert.Equal($"Prototypes 2 WorldObjects {read.WorldObjects.Count} Links 1 ObjectLinks 1 rootIdWo 100", read.ToString());
        Assert.Equal(new Vector3(1, 2, 3), read.WorldObjects[101].Position);
        // Prototype 1 got three equal cubes side by side, which are packed as one row.
        Assert.Equal(3, CubeDataPacker.GetCubesInRow(read.Prototypes[1].Cubes[default][0]));
        read.SetPavuroPackageToProfileID(55);
        Assert.All(read.Prototypes.Values, prototype => Assert.Equal(55, prototype.InsertedInWorldByProfileID));
    }

    [Fact]
    public void Package_UnknownVersion_ReturnsNull()
    {
        var stream = new BytePacker(new byte[16]);
        Assert.Null(PavuroDataHandlerWrapper.GetDataParameters(10, stream, PavuroDataType.Links, false));
        Assert.Null(PavuroDataHandlerWrapper.GetDataParameters(11, stream, (PavuroDataType)4, false));
        // An unknown version or data type must be refused before anything is read.
        Assert.Equal(0, stream.Position);
        Assert.Null(PavuroDataHandlerWrapper.GetBytePackerFromPavuroDataPackage(12, new(), false));
        Assert.Equal(new PavuroDataPackage().ToString(), PavuroDataPackage.Read(stream, true).ToString());
        Assert.Throws<KeyNotFoundException>(() => Write(new(), false));
    }

    [Fact]
    public void Data_NestedTooDeep_Throws()
    {
        // Wraps an empty dictionary depth times, so Nested(64) is the deepest value allowed and
        // Nested(65) is one level too many.
        DataDictionary Nested(int depth)
        {
            var data = new DataDictionary();
            for (int i = 0; i < depth; i++)
                data = new() { ["a"] = data };
            return data;
        }

        var stream = new BytePacker();
        BytePackerFunctionsVersion11.WriteDataToBytePacker(stream, Nested(64));
        ReadData(stream.ToArray());
        Assert.Throws<InvalidDataException>(() => BytePackerFunctionsVersion11.WriteDataToBytePacker(new(), Nested(65)));

        // Every seven bytes open another dictionary that is never completed. The reader has to
        // stop at its depth limit, because unlimited recursion would overflow the stack and end
        // the whole test process.
        byte[] endless = [.. Enumerable.Repeat(Hex.Bytes("00 00 00 01 01 61 08"), 100000).SelectMany(level => level)];
        Assert.Throws<InvalidDataException>(() => ReadData(endless));
    }

    [Fact]
    public void ReadPackage_CyclicGroups_Throws()
    {
        // The root is inside its own member.
        var root = new WorldObjectNode { Id = 1, GroupId = 2 };
        // Only the group ids form a circle, as object 2 has no members itself. Writing therefore
        // succeeds, and the reader has to notice the circle.
        root.Members.Add(new WorldObjectNode { Id = 2, GroupId = 1 });
        var package = new PavuroDataPackage { RootIdWo = 1, WorldObjects = { [1] = root } };
        byte[] written = Write(package, true);
        Assert.Throws<InvalidDataException>(() => PavuroDataPackage.Read(new(written), true));
    }

    /// <summary>All errors must be of types that callers catch.</summary>
    [Fact]
    public void ReadPackage_InvalidData_ThrowsWithoutUsingMuchMemory()
    {
        byte[] whole = Write(Worlds.Sample(0), true);
        for (int length = 0; length < whole.Length; length++)
            Assert.ThrowsAny<Exception>(() => PavuroDataPackage.Read(new(whole[..length]), true));

        // The fixed seed repeats the same changes in each run, so a failure can be reproduced.
        var random = new Random(11);
        long before = GC.GetAllocatedBytesForCurrentThread();
        const int Rounds = 30000;
        for (int i = 0; i < Rounds; i++)
        {
            // Each round changes one to three bytes of a fresh copy, so damage does not add up.
            byte[] changed = whole.AsSpan().ToArray();
            for (int change = random.Next(1, 4); change > 0; change--)
                changed[random.Next(changed.Length)] = (byte)random.Next(256);
            // A change may leave the package readable, so no exception is required. One of a type
            // that the filter does not list fails the test.
            try
            {
                PavuroDataPackage.Read(new(changed), true);
            }
            catch (Exception error)
                when (error is EndOfStreamException or InvalidDataException or ArgumentException or FormatException or OverflowException)
            {
            }
        }
        // A damaged count can be huge: 00 00 00 01 with 7F as its first byte is 2,130,706,433. A
        // reader that reserved memory for it in advance would exceed this average.
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - before) / Rounds, 0, 100 * whole.Length);
    }

    static byte[] Write(PavuroDataPackage package, bool withRuntimeData) =>
        PavuroDataHandlerWrapper.GetBytePackerFromPavuroDataPackage(11, package, withRuntimeData)!.ToArray();

    static DataDictionary ReadData(byte[] bytes)
    {
        var stream = new BytePacker(bytes);
        var data = new DataDictionary();
        // The count is read while the arguments are evaluated, so the method starts at the first
        // entry.
        BytePackerFunctionsVersion11.GetHashTableFromBytePacker(stream, data, stream.ReadInt32());
        Assert.Equal(0, stream.Remaining);
        return data;
    }
}
