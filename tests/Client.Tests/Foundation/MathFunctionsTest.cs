/*
 * Checks the static math helpers with small inputs that can be verified by hand: rounding, valid
 * numbers, angles, distances, intersections and noise. Many of the helpers write their result
 * through ref or out parameters, so some tests also fix what these hold after a failure. The tests
 * share no state and can run in any order.
 */
using System.Numerics;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Foundation;

public class MathFunctionsTest
{
    [Fact]
    public void Vector_RoundedOrTruncated_RoundsToEvenOrTowardZero()
    {
        // Halves go to the even neighbour: 0.5 becomes 0, and both 1.5 and 2.5 become 2.
        Assert.Equal(new(0, 2, 2), MathFunctions.RoundVector(new(0.5f, 1.5f, 2.5f), 0));
        Assert.Equal(new(1.2f, -1.2f, 0), MathFunctions.RoundVector(new(1.25f, -1.25f, 0), 1));
        // Math.Round takes at most 15 decimals for a double, so 16 is the first value out of
        // range.
        Assert.Throws<ArgumentOutOfRangeException>(() => MathFunctions.RoundVector(default, 16));
        Assert.Equal(new(1.9f, -1.9f, 0), MathFunctions.TruncateVector(new(1.99f, -1.99f, 0), 1));
        Assert.Equal(new IntVector(1, -1, 0), MathFunctions.ToIntVector(new(1.9f, -1.9f, 0.5f)));
    }

    [Fact]
    public void Validation_InfinityOrNaN_Fails()
    {
        // VectorIsFinite accepts NaN, so it can't replace IsVectorFloatsValid, which rejects NaN
        // as well as infinity.
        Assert.True(MathFunctions.VectorIsFinite(new(float.NaN, 0, 0)));
        Assert.False(MathFunctions.IsVectorFloatsValid(new(float.NaN, 0, 0)));
        Assert.False(MathFunctions.IsVectorFloatsValid(new(0, 0, float.NegativeInfinity)));
        Assert.False(MathFunctions.IsQuaternionFloatsValid(new(0, 0, 0, float.NaN)));
        Assert.True(MathFunctions.IsQuaternionFloatsValid(Quaternion.Identity));
    }

    [Fact]
    public void Axis_RemovedAndInserted_RestoresVector()
    {
        var flat = Vector2.Zero;
        var solid = Vector3.Zero;
        for (int axis = 0; axis < 3; axis++)
        {
            var from = new Vector3(1, 2, 3);
            MathFunctions.Vector3ToVector2(from, ref flat, axis);
            // The removed component is handed back separately. For axis 1, flat holds 1 and 3, and
            // the 2 is put between them again.
            MathFunctions.Vector2ToVector3(flat, ref solid, axis, from[axis]);
            Assert.Equal(from, solid);
        }
        Assert.Throws<ArgumentOutOfRangeException>(() => MathFunctions.Vector3ToVector2(default, ref flat, 3));
    }

    /// <summary>
    /// The result is at least 0 and below 360. For -1e-9, adding 360 gives exactly 360 in a float,
    /// which must still become 0.
    /// </summary>
    [Theory]
    [InlineData(-90, 270)]
    [InlineData(720, 0)]
    [InlineData(359.5f, 359.5f)]
    [InlineData(-1e-9f, 0)]
    public void Angle_OutsideOneTurn_IsNormalized(float degrees, float expected) =>
        Assert.Equal(expected, MathFunctions.NormalizeAngle(degrees));

    [Fact]
    public void Direction_AlongAxes_HasExpectedYawAndPitch()
    {
        // Yaw is 0 along +Z, grows toward +X and stays in one positive turn, so -X is 270. The
        // signed variant gives -90 for the same side and ignores the height.
        Assert.Equal(90, MathFunctions.Yaw(Vector3.UnitX), 3);
        Assert.Equal(180, MathFunctions.Yaw(-Vector3.UnitZ), 3);
        Assert.Equal(270, MathFunctions.Yaw(-Vector3.UnitX), 3);
        Assert.Equal(-90, MathFunctions.SignedYawFromLocalDirection(new(-1, 5, 0)), 3);
        // Straight up has no yaw, and 0 is returned instead of NaN.
        Assert.Equal(0, MathFunctions.SignedYawFromLocalDirection(Vector3.UnitY));
        // Pitch is negative upward and positive downward.
        Assert.Equal(-90, MathFunctions.PitchFromLocalDirection(Vector3.UnitY), 3);
        Assert.Equal(45, MathFunctions.PitchFromLocalDirection(new(0, -1, 1)), 3);
    }

    [Fact]
    public void PointLineDistance_FootBeyondSegment_ReturnsFalse()
    {
        float distance = -1;
        Assert.True(MathFunctions.DistancePointLine(Vector3.UnitY, default, Vector3.UnitX, ref distance, out var foot));
        Assert.Equal((1, Vector3.Zero), (distance, foot));
        distance = -1;
        // The segment runs from x = 1 to 2, but the foot is at x = 0. The distance keeps its old
        // value, so it may only be used if the result is true.
        Assert.False(MathFunctions.DistancePointLine(Vector3.UnitY, Vector3.UnitX, 2 * Vector3.UnitX, ref distance, out foot));
        Assert.Equal((-1, Vector3.Zero), (distance, foot));
        // This overload measures to the endless line and leaves the check to the caller. The foot
        // is at u = (0 - 1) / (3 - 1) = -0.5, and only 0 to 1 is inside the segment.
        MathFunctions.DistancePointLine(Vector3.UnitY, Vector3.UnitX, 3 * Vector3.UnitX, out distance, out foot, out float u);
        Assert.Equal((1, Vector3.Zero, -0.5f), (distance, foot, u));
    }

    [Fact]
    public void Segment_HitsOrMissesTriangle_IsDetected()
    {
        Vector3 a = default, b = Vector3.UnitX, c = Vector3.UnitY, p = default, n = default;
        Assert.True(MathFunctions.LineFacet(new(0.2f, 0.2f, 1), new(0.2f, 0.2f, -1), a, b, c, ref p));
        Assert.Equal(new(0.2f, 0.2f, 0), p);
        p = default;
        // The segment ends above the triangle's plane. The point is written nevertheless, so a
        // changed point doesn't mean a hit.
        Assert.False(MathFunctions.LineFacet(new(0.2f, 0.2f, 1), new(0.2f, 0.2f, 0.5f), a, b, c, ref p));
        Assert.Equal(0.2f, p.X);
        // 0.7 + 0.7 is more than 1, so this crosses the plane beyond the slanted edge.
        Assert.False(MathFunctions.LineFacet(new(0.7f, 0.7f, 1), new(0.7f, 0.7f, -1), a, b, c, ref p));
        // The corners run counterclockwise as seen from +Z. A segment coming from that side
        // collides, and one from behind doesn't, although both cross at the same point.
        Assert.True(MathFunctions.LineFacetCollision(new(0.2f, 0.2f, 1), new(0.2f, 0.2f, -1), a, b, c, -Vector3.UnitZ, ref p, ref n));
        Assert.False(MathFunctions.LineFacetCollision(new(0.2f, 0.2f, -1), new(0.2f, 0.2f, 1), a, b, c, Vector3.UnitZ, ref p, ref n));

        // Far away, all corners are in the same direction. From points on edges and corners, they aren't on all sides.
        for (int i = 0; i < 1000; i++)
        {
            // The points circle around the triangle while their distance grows from 50 to 1049.
            var far = new Vector3(MathF.Cos(i), MathF.Sin(i), 0) * (50 + i);
            Assert.False(MathFunctions.LineFacet(far + Vector3.UnitZ, far - Vector3.UnitZ, a, b, c, ref p), $"{far}");
        }
        foreach (var on in (Vector3[])[a, b, c, new(0.5f, 0, 0), new(0.3f, 0.7f, 0)])
            Assert.True(MathFunctions.LineFacet(on + Vector3.UnitZ, on - Vector3.UnitZ, a, b, c, ref p), $"{on}");
    }

    [Fact]
    public void Segment2D_CrossesOrOverlapsAnother_Intersects()
    {
        var point = new Vector2(-1);
        Assert.True(MathFunctions.DoLinesIntersect(default, new(2, 0), new(1, -1), new(1, 1), ref point));
        Assert.Equal(new(1, 0), point);
        // On the same line, overlapping segments intersect, and those with a gap don't. Parallel
        // ones on different lines have a result of their own.
        Assert.True(MathFunctions.DoLinesIntersect(default, new(2, 0), new(1, 0), new(3, 0), ref point));
        Assert.False(MathFunctions.DoLinesIntersect(default, new(1, 0), new(2, 0), new(3, 0), ref point));
        Assert.Equal(MathFunctions.IntersectResult.PARALLEL, MathFunctions.Intersect(default, new(2, 0), new(0, 1), new(2, 1), ref point));

        Vector2[] square = [default, new(1, 0), new(1, 1), new(0, 1)];
        Assert.True(MathFunctions.IsPointInShape(square, new(0.5f)));
        Assert.False(MathFunctions.IsPointInShape(square, new(1.5f, 0.5f)));
        // The result is the index of the edge that is hit, or -1 for none. Edge 1 goes from (1, 0)
        // to (1, 1). Edge 3 leads from the last corner back to the first, so it exists only in a
        // closed shape.
        Assert.Equal(1, MathFunctions.IsLineSegmentIntersectingShape(new(0.5f), new(2, 0.5f), square, isOpen: false));
        Assert.Equal(3, MathFunctions.IsLineSegmentIntersectingShape(new(0.5f), new(-1, 0.5f), square, isOpen: false));
        Assert.Equal(-1, MathFunctions.IsLineSegmentIntersectingShape(new(0.5f), new(-1, 0.5f), square, isOpen: true));
    }

    [Fact]
    public void Noise_ManyPositions_IsSmoothAndInRange()
    {
        Assert.Equal(0.5f, MathFunctions.PerlinSimplexNoise.noise(0, 0), 5);
        // For 0 and -2, the result is one less than Math.Floor gives, so this is no general
        // replacement for it.
        Assert.Equal(-1, MathFunctions.PerlinSimplexNoise.fastfloor(0));
        Assert.Equal(-3, MathFunctions.PerlinSimplexNoise.fastfloor(-2));

        const float Step = 0.01f;
        // The extremes start at the opposite ends of the range, so the samples have to move them.
        float least = 1, most = 0, steepest = 0, steepestInSpace = 0;
        for (int i = 0; i < 20_000; i++)
        {
            // The samples run along a slanted line, from (-100, -20) to about (100, 54), and so
            // cross many cells of the noise.
            float x = i * Step - 100, y = i * 0.0037f - 20;
            float here = MathFunctions.PerlinSimplexNoise.noise(x, y);
            (least, most) = (MathF.Min(least, here), MathF.Max(most, here));
            steepest = MathF.Max(steepest, MathF.Abs(MathFunctions.PerlinSimplexNoise.noise(x + Step, y) - here));
            steepestInSpace = MathF.Max(steepestInSpace, MathF.Abs(
                MathFunctions.PerlinSimplexNoise.noise(x, y + Step, 3.3f) - MathFunctions.PerlinSimplexNoise.noise(x, y, 3.3f)));
        }
        // The values must come close to both ends. Constant noise would pass the checks for
        // smoothness, but not these.
        Assert.InRange(least, 0, 0.1f);
        Assert.InRange(most, 0.9f, 1);
        // A change of 0.05 within a step of 0.01 is a slope of 5. The variant with three
        // coordinates may be twice as steep.
        Assert.InRange(steepest, 0, 0.05f);
        Assert.InRange(steepestInSpace, 0, 0.1f);
    }
}
