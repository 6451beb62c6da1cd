/*
 * Checks a single cube: its eight corners and six face materials, the bytes it is stored as, and
 * the geometry that follows from the corners. A corner is one byte that numbers a point on a grid
 * of 5 * 5 * 5 points, so 0 to 124 are valid. Cubes are written with CubeDataPacker, read into a
 * CubeBase and converted to a CubeCell, and all of these have to agree. The last tests cover faces
 * and the conversion of positions to cells.
 */
using System.Numerics;

namespace Pavuro.Model.Tests;

public class CubeTest
{
    /// <summary>
    /// The first corner, 0, is the point (-0.5, -0.5, -0.5), while an uncut cube has (-0.5, 0.5,
    /// -0.5) there.
    /// </summary>
    static readonly byte[] wedge = [0, 120, 124, 24, 4, 104, 100, 0];

    /// <summary>
    /// Corners, materials and the record expected after the position. Its first byte is 4 for a
    /// count of 1, plus 1 if the corners are those of a full cube, plus 2 if the faces share one
    /// material. Such corners are left out, and a shared material is written once, so records take
    /// from 2 to 15 bytes.
    /// </summary>
    public static TheoryData<byte[], byte[], string> Records => new()
    {
        { CubeBase.IdentityByteCorners, [9, 9, 9, 9, 9, 9], "07 09" },
        { CubeBase.IdentityByteCorners, [1, 2, 3, 4, 5, 6], "05 01 02 03 04 05 06" },
        { wedge, [9, 9, 9, 9, 9, 9], "06 00 78 7C 18 04 68 64 00 09" },
        { wedge, [9, 9, 9, 9, 9, 8], "04 00 78 7C 18 04 68 64 00 09 09 09 09 09 08" },
    };

    [Theory, MemberData(nameof(Records), DisableDiscoveryEnumeration = true)]
    public void Cube_WrittenAndRead_UsesShortestRecord(byte[] corners, byte[] materials, string bytes)
    {
        var stream = new BytePacker();
        CubeDataPacker.WriteCompressedCube(stream, 1, -2, 3, corners, materials);
        Assert.Equal("00 01 FF FE 00 03 " + bytes, Hex.Text(stream.ToArray()));

        stream.Position = 6;
        // GetDataLength looks ahead and must leave the position at the record's first byte,
        // because the caller reads this byte next and passes it to the constructor.
        Assert.Equal(stream.Length - 6, CubeDataPacker.GetDataLength(stream));
        Assert.Equal(6, stream.Position);
        var cube = new CubeBase(stream, stream.ReadByte());
        Assert.Equal(new CubeBase(corners, materials), cube);
        Assert.Equal(cube, new CubeBase(cube.ToCell()));
        Assert.Equal(materials[5], cube.ToCell()[Face.Right]);
        Assert.Equal(corners[1], cube.ToCell()[Corner.TopRightFront]);
        Assert.Equal(cube.UnIndentedSides, cube.ToCell().UnIndentedSides);
    }

    [Fact]
    public void Vector3ToByte_PositionNotOnGrid_Throws()
    {
        Assert.Equal(Vector3.Zero, CubeDataPacker.ByteToVector3(62));
        // Each axis has steps of 0.25 from -0.5, numbered 0 to 4. This point has the steps 3, 3
        // and 2, and 3 * 25 + 3 * 5 + 2 = 92. Negative zero counts as zero.
        Assert.Equal(92, CubeDataPacker.Vector3ToByte(new(0.25f, 0.25f, -0f)));
        for (byte corner = 0; corner < 125; corner++)
            Assert.Equal(corner, CubeDataPacker.Vector3ToByte(CubeDataPacker.ByteToVector3(corner)));
        Assert.Throws<IndexOutOfRangeException>(() => CubeDataPacker.ByteToVector3(125));
        // Nothing is rounded: even 1e-9 is not on the grid.
        foreach (float off in new[] { 0.1f, 0.75f, -0.75f, 1e-9f, 1e30f, float.NaN })
            Assert.Throws<KeyNotFoundException>(() => CubeDataPacker.Vector3ToByte(new(0, 0, off)));
        Assert.Equal(new(-0.5f, 0.5f, -0.5f), CubeBase.IdentityCorners[0]);
    }

    [Theory]
    [InlineData(new int[0], 63)]
    [InlineData(new[] { 0 }, 42)]
    [InlineData(new[] { 0, 1, 2, 3 }, 2)]
    [InlineData(new[] { 0, 1, 2, 3, 4 }, 0)]
    [InlineData(new[] { 7 }, 41)]
    public void UnIndentedSides_CornersMoved_ExcludesTheirFaces(int[] moved, int sides)
    {
        // Bit n stands for face n, so 63 is all six. Corner 0 touches the faces 0, 2 and 4, which
        // leaves 2 + 8 + 32 = 42. The loop writes into the array, so the numbers are right only if
        // IdentityByteCorners gives a new one each time.
        var corners = CubeBase.IdentityByteCorners;
        foreach (int corner in moved)
            corners[corner] = 62;
        Assert.Equal((FaceFlags)sides, new CubeBase(corners, new byte[6]).UnIndentedSides);
    }

    [Fact]
    public void HasValidCorners_CornerNotOnGrid_ReturnsFalse()
    {
        Assert.True(new CubeCell(1).HasValidCorners);
        // All corners in one point are accepted here, since each is on the grid.
        Assert.True(new CubeCell([124, 124, 124, 124, 124, 124, 124, 124], new byte[6]).HasValidCorners);
        // The cell would contain an invisible cube.
        Assert.False(new CubeCell(new byte[8], [1, 2, 3, 4, 5, 6]).HasValidCorners);
        foreach (byte bad in new byte[] { 125, 127, 128, 255 })
            for (int i = 0; i < 8; i++)
            {
                var corners = CubeBase.IdentityByteCorners;
                corners[i] = bad;
                Assert.False(new CubeCell(corners, new byte[6]).HasValidCorners);
            }
    }

    [Fact]
    public void Cube_SameCornersAndMaterials_IsEqual()
    {
        CubeBase cube = new(7), same = CubeBase.Clone(cube)!;
        Assert.True(cube == same);
        Assert.Equal(cube.GetHashCode(), same.GetHashCode());
        // The clone has its own arrays, so this changes just one of the two cubes.
        same.FaceMaterials[3] = 8;
        Assert.True(cube != same);
        Assert.True((CubeBase?)null == null);
        Assert.False(cube == null);
        Assert.Null(CubeBase.Clone(null));
        Assert.Equal(0, CubeBase.GetMaterial(null, Face.Top));
        Assert.Equal(8, CubeBase.GetMaterial(same, Face.Back));
    }

    [Fact]
    public void GetFace_EachFace_PointsOutwards()
    {
        var outwards = new[] { Vector3.UnitY, -Vector3.UnitY, -Vector3.UnitZ, Vector3.UnitZ, -Vector3.UnitX, Vector3.UnitX };
        var face = new Vector3[4];
        for (int i = 0; i < 6; i++)
        {
            CubeBase.GetFace(CubeBase.IdentityCorners, face, (Face)i);
            // The order of the four corners decides where a face points. In reverse order the
            // cross product would point into the cube.
            Assert.Equal(outwards[i], Vector3.Cross(face[3] - face[0], face[2] - face[0]));
            Assert.Equal((Face)i, CubeBase.FaceFlagToFace(CubeBase.FaceToFaceFlag((Face)i)));
        }
        // If several bits are set, the lowest one wins. A number after the six faces has no flag
        // and gives 0.
        Assert.Equal(Face.Top, CubeBase.FaceFlagToFace((FaceFlags)3));
        Assert.Equal((FaceFlags)0, CubeBase.FaceToFaceFlag((Face)6));
    }

    [Fact]
    public void CubeMath_Positions_AreConvertedToCells()
    {
        // Rounds to the nearest cell, with 0.5 going up to 1 and 0.49 down to 0.
        Assert.Equal(new IntVector(1, -1, 0), CubeMathFunctions.LocalPosToLocalIntVector(new(0.5f, -0.6f, 0.49f)));
        Assert.Equal(new IntVector(2, 2, 0), CubeMathFunctions.WorldPosToFineGrainedLocalPos(new(1, 0, -1)));
        // Step n lies at n / 4 - 0.375, the middle of a quarter: 2 gives 0.125, 0 gives -0.375,
        // and 1 gives -0.125, which the added vector brings to 0.
        Assert.Equal(new(0.125f, -0.375f, 0),
            CubeMathFunctions.FineGrainedLocalPosToTerrainLocalPos(new(2, 0, 1)) + new Vector3(0, 0, 0.125f));
    }
}
