/*
 * Checks the packing of a rotation into three bytes and its unpacking. Euler angles become a
 * quaternion, then bytes of 256 steps per turn; other tests unpack bytes or send random rotations
 * both ways and measure the angle lost. The tests share no state.
 */
using System.Numerics;

namespace Pavuro.Model.Tests;

public class RotationBytesTest
{
    /// <summary>
    /// One step is 360 / 256 = 1.40625 degrees. 359 / 1.40625 = 255.3 gives 255, 1.4 lies just
    /// under one step and gives 0, and -90 counts as 270, which gives 192.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0, 0, 0)]
    [InlineData(359, 0, 0, 255, 0, 0)]
    [InlineData(45, 0, 0, 32, 0, 0)]
    [InlineData(0, 45, 0, 0, 32, 0)]
    [InlineData(0, 0, 45, 0, 0, 32)]
    [InlineData(1.4f, 0, 0, 0, 0, 0)]
    [InlineData(0, 90, 0, 0, 64, 0)]
    [InlineData(0, -90, 0, 0, 192, 0)]
    public void ToBytes_AngleBetweenSteps_RoundsDown(float heading, float attitude, float bank, byte first,
        byte second, byte third) =>
        Assert.Equal(new(first, second, third),
            QuaternionCompression.ToBytes(QuaternionCompression.FromEuler(new(heading, attitude, bank))));

    [Fact]
    public void ToQuaternion_QuarterTurn_UsesCorrectAxis()
    {
        AssertRotation(Vector3.UnitY, new(64, 0, 0));
        AssertRotation(Vector3.UnitZ, new(0, 64, 0));
        AssertRotation(Vector3.UnitX, new(0, 0, 64));

        static void AssertRotation(Vector3 axis, RotationBytes bytes)
        {
            var rotation = Quaternion.CreateFromAxisAngle(axis, MathF.PI / 2);
            // A quaternion and its negative are the same rotation, so the sign of the dot product
            // is dropped.
            Assert.True(Math.Abs(Quaternion.Dot(rotation, QuaternionCompression.ToQuaternion(bytes))) > 0.99999f);
        }
    }

    [Theory]
    [InlineData(360, 360)]
    [InlineData(361, 1)]
    [InlineData(720, 360)]
    [InlineData(-1, 359)]
    [InlineData(-360, 0)]
    [InlineData(float.PositiveInfinity, float.NaN)]
    public void NormalizeAngle_OutsideFullTurn_IsWrapped(float angle, float normal) =>
        Assert.Equal(normal, QuaternionCompression.NormalizeAngle(angle));

    [Fact]
    public void Rotation_CompressedAndRestored_IsSimilar()
    {
        var random = new Random(1);
        for (int i = 0; i < 5000; i++)
        {
            var rotation = Quaternion.Normalize(new(Next(), Next(), Next(), Next()));
            var back = QuaternionCompression.ToQuaternion(QuaternionCompression.ToBytes(rotation));
            // The dot product is the cosine of half the angle. Rounding can push it above 1, where
            // Acos returns NaN, hence the Min.
            float between = 2 * MathF.Acos(Math.Min(1, Math.Abs(Quaternion.Dot(rotation, back)))) * 180 / MathF.PI;
            // Near the poles, up to 3.6 degrees away from them, the bank is omitted.
            Assert.True(between < 6, $"{rotation} came back {between} degrees off");
        }

        float Next() => random.NextSingle() * 2 - 1;
    }
}
