/*
 * Checks curves, springs, angles, vectors and rotations against values that can be worked out by
 * hand. Each test stands alone, and most comparisons allow a small tolerance for float rounding.
 */
using System.Numerics;

namespace Pavuro.Engine.Tests;

public class MathTest
{
    [Fact]
    public void Curve_InsideAndOutsideKeys_HasExpectedValues()
    {
        var linear = Curve.Linear((1, 10), (2, 20), (4, 0));
        foreach (var (time, value) in new[] { (-5f, 10f), (1, 10), (1.5f, 15), (2, 20), (3, 10), (1.25f, 12.5f), (99, 0) })
            Assert.Equal(value, linear.Evaluate(time), 1e-4f);
        linear.Loops = true;
        // The keys span times 1 to 4, so the curve repeats every 3 seconds: 4.5 and 3001.5
        // correspond to 1.5, while 0.5 and -2.5 correspond to 3.5.
        foreach (var (time, value) in new[] { (4.5f, 15f), (0.5f, 5), (3001.5f, 15), (-2.5f, 5) })
            Assert.Equal(value, linear.Evaluate(time), 1e-2f);
        Assert.Equal((1, 4), (linear.FirstTime, linear.LastTime));

        var smooth = Curve.Smooth((0, 0), (0.5f, 0.5f), (1, 1), (2, 1), (3, 0));
        // Smoothing must not swing beyond the keys, not even beside the level part between 1 and
        // 2.
        for (float t = 0; t < 3; t += 0.01f)
            Assert.InRange(smooth.Evaluate(t), 0, 1);
        Assert.Equal(0.5f, smooth.Evaluate(0.5f), 1e-5f);
        Assert.Equal(1, smooth.Evaluate(1.5f), 1e-5f);

        // The keys are deliberately given out of order. The infinite slope holds the value 3 until
        // the next key is reached.
        var step = new Curve(new CurveKey(1, 7), new CurveKey(0, 3, 0, float.PositiveInfinity));
        Assert.Equal((3, 7), (step.Evaluate(0.99f), step.Evaluate(1)));
        Assert.Equal(0, new Curve().Evaluate(1));
    }

    [Theory]
    [InlineData(0.001f)]
    [InlineData(0.02f)]
    [InlineData(0.5f)]
    public void Spring_AnyFrameRate_ArrivesWithoutOvershooting(float seconds)
    {
        float angle = 350, speed = 0, before = 350;
        Vector3 place = default, velocity = default;
        for (float time = 0; time < 2; time += seconds)
        {
            angle = Numbers.Spring(angle, 370, ref speed, 0.1f, seconds);
            place = Vectors.Spring(place, new(3, 4, 0), ref velocity, 0.1f, seconds);
            // The angle may neither turn back nor pass its target. 350 to 370 also shows that it
            // isn't wrapped at 360.
            Assert.InRange(angle, before - 1e-3f, 370.01f);
            Assert.InRange(place.Length(), 0, 5.0001f);
            before = angle;
        }
        Assert.Equal(370, angle, 0.01f);
        Assert.Equal(5, place.Length(), 0.001f);
    }

    [Fact]
    public void MathFunctions_EdgeCases_HaveExpectedResults()
    {
        // The shortest turn from 350 to 1090 is 20, because 740 contains two full turns. A half
        // turn counts as positive.
        Assert.Equal((-20, 20, 180), (Numbers.AngleBetween(10, 350), Numbers.AngleBetween(350, 370 + 720), Numbers.AngleBetween(0, 180)));
        Assert.Equal(Vector3.Zero, Vectors.Normalize(new(5e-6f, 0, 0)));
        Assert.Equal(0, Vectors.Angle(default, Vector3.UnitX));
        Assert.Equal(90, Vectors.SignedAngle(Vector3.UnitZ, Vector3.UnitX, Vector3.UnitY), 1e-3f);
        // Direction and length are blended separately: halfway between lengths 2 and 4 is 3, at 45
        // degrees.
        var half = Vectors.Slerp(new(2, 0, 0), new(0, 0, 4), 0.5f);
        Assert.True(Vector3.Distance(new Vector3(1, 0, 1) * (3 / MathF.Sqrt(2)), half) < 1e-5f);
        Assert.True(Numbers.AreClose(1000, 1000.0005f));
        Assert.False(Numbers.AreClose(0, 1e-20f));
    }

    [Fact]
    public void Rotation_AllZeros_MeansNotRotated()
    {
        var parent = SceneObject.Create("Parent");
        parent.Transform.Rotation = Rotations.FromAngles(0, 90, 0);
        var child = SceneObject.Create("Child", parent);
        // A default quaternion has no direction at all. It must read as unrotated even under a
        // parent that is turned by 90 degrees.
        child.Transform.Rotation = default;
        Assert.Equal(0, Rotations.Angle(Quaternion.Identity, child.Transform.Rotation), 0.1f);
        Assert.Equal(Quaternion.Identity, child.Copy(Vector3.One, default).Transform.Rotation);
    }
}
