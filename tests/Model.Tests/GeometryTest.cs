/*
 * Pins down the number rules of IntVector and QBMath: components that wrap at 16 bits, fractions
 * cut towards zero, equality by value, and the mapping between a cell and its index in a cube. The
 * expected numbers are exact, so changes to rounding, hashing or index order show up here.
 */
using System.Numerics;

namespace Pavuro.Model.Tests;

public class GeometryTest
{
    [Fact]
    public void IntVector_OverflowOrFraction_WrapsOrTruncates()
    {
        // Components keep their low 16 bits: 40000 - 65536 = -25536, -40000 + 65536 = 25536, and
        // 65536 becomes 0.
        Assert.Equal(new IntVector((short)-25536, (short)25536, (short)0), new IntVector(40000, -40000, 65536));
        Assert.Equal(new IntVector(1, -1, 0), new IntVector(1.9f, -1.9f, 0.5f));
        Assert.Equal(new IntVector(-32768, 0, 0), new IntVector(32767, 0, 0) + new IntVector(1, 0, 0));
        // 32768 doesn't fit into a short, so negating -32768 gives the same number again.
        Assert.Equal(new IntVector(-32768, 0, 0), -new IntVector(-32768, 0, 0));
        Assert.Equal(new IntVector(-3, 3, 0), new IntVector(-7, 7, 0) / 2);
        Assert.Equal(new IntVector(3, -6, 9), 3 * new IntVector(1, -2, 3));
        Assert.Equal(new Vector3(0.5f, -4, 9), new IntVector(1, -2, 3) * new Vector3(0.5f, 2, 3));
        Assert.Equal("x: 1 y: -2 z: 30", new IntVector(1, -2, 30).ToString());
    }

    [Fact]
    public void IntVector_EqualHashes_ComparesByValue()
    {
        // The hash is x + 1000 * y + 1000000 * z, here 1 + 2000 + 3000000. Vectors such as (1000,
        // 0, 0) and (0, 1, 0) therefore collide, and equality must compare the components.
        Assert.Equal(3002001, new IntVector(1, 2, 3).GetHashCode());
        Assert.Equal(-1, new IntVector(-1, 0, 0).GetHashCode());
        Assert.Equal(new IntVector(1000, 0, 0).GetHashCode(), new IntVector(0, 1, 0).GetHashCode());
        Assert.True(new IntVector(1000, 0, 0) != new IntVector(0, 1, 0));
        Assert.False(new IntVector(1, 2, 3).Equals((object)123));

        var cell = new IntVector(1, 2, 3);
        cell[2] = 7;
        Assert.Equal(7, cell[2]);
        Assert.Throws<IndexOutOfRangeException>(() => cell[3]);
    }

    [Fact]
    public void IntVector_ConvertedToIndexAndBack_IsEqual()
    {
        // x counts single cells, y rows and z layers: 1 + 2 * 32 + 3 * 32 * 32 = 3137.
        Assert.Equal(3137, IntVector.IntVectorToIndex(new(1, 2, 3), 32));
        for (int index = 0; index < 32 * 32 * 32; index += 7)
            Assert.Equal(index, IntVector.IntVectorToIndex(IntVector.IndexToIntVector(index, 32), 32));
    }

    [Fact]
    public void IsApproximatelyEqual_DifferenceEqualsDelta_ReturnsFalse()
    {
        // The difference must be smaller than the delta, so a delta of zero rejects even equal
        // numbers.
        Assert.False(QBMath.IsApproximatelyEqual(1f, 1f, 0f));
        Assert.True(QBMath.IsApproximatelyEqual(1f, 1.05f, 0.1f));
    }
}
