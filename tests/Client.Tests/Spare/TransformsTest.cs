/*
 * Checks how transforms are stored in a table of numbered values and how matrices move points
 * there and back. The first test writes and reads through TransformHelper, and the second compares
 * MatrixMath with the same steps done by System.Numerics. Both use a rotation around a slanted
 * axis, so that mixed up components show.
 */
using System.Numerics;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public class TransformsTest
{
    static readonly Quaternion tilted = Quaternion.Normalize(new(0.1f, 0.7f, -0.3f, 0.5f));

    [Fact]
    public void TransformTable_SetAndGet_UsesKeyPerComponent()
    {
        var table = new Dictionary<byte, object?>();
        TransformHelper.SetPosition(table, new(1, 2, 3));
        TransformHelper.SetRotation(table, tilted);
        TransformHelper.SetScale(table, new(4, 5, 6));
        // Three position, four rotation and three scale components take the ten keys 24 to 33,
        // with the scale's Z last.
        Assert.Equal(Enumerable.Range(24, 10), table.Keys.Select(key => (int)key).Order());
        Assert.Equal(6f, table[33]);
        Assert.Equal((new(1, 2, 3), tilted, new(4, 5, 6)),
            (TransformHelper.GetPosition(table), TransformHelper.GetRotation(table), TransformHelper.GetScale(table)));

        // Key 25 belongs to the position. A bad number is refused on reading, whereas a zero scale
        // is refused on writing.
        table[25] = float.NaN;
        Assert.Throws<InvalidFloatException>(() => TransformHelper.GetPosition(table));
        Assert.Throws<ArgumentException>(() => TransformHelper.SetScale(table, default));
    }

    [Fact]
    public void InverseTransform_AfterTransform_RestoresPoint()
    {
        Vector3 position = new(3, -4, 5), scale = new(2, 0.5f, 3), point = new(0.3f, 0.7f, -1);
        var there = MatrixMath.MakeTransform(position, scale, tilted);
        var moved = MatrixMath.TransformPoint(there, point);
        // The order is scale, then rotate, then move.
        Near(Vector3.Transform(point * scale, tilted) + position, moved);
        // Takes the values of the forward transform, not inverted ones.
        Near(point, MatrixMath.TransformPoint(MatrixMath.MakeInverseTransform(position, scale, tilted), moved));
        Near(point, MatrixMath.TransformPoint(MatrixMath.Inverse(there), moved));

        MatrixMath.ToRotationMatrix(out var rotation, Quaternion.Identity);
        // Only the upper three rows and columns are a rotation, so the last corner stays 0 and not
        // 1.
        Assert.Equal((1f, 1f, 1f, 0f), (rotation[0, 0], rotation[1, 1], rotation[2, 2], rotation[3, 3]));
    }

    static void Near(Vector3 expected, Vector3 actual) => Assert.True((expected - actual).Length() < 1e-4f, $"{actual}, not {expected}");
}
