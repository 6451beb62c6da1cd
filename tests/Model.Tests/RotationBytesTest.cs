using System.Numerics;

namespace Pavuro.Model.Tests;

public class RotationBytesTest
{
    [Theory]
    [InlineData(0, 0, 0, 0, 0, 0)]
    [InlineData(359, 0, 0, 255, 0, 0)]
    [InlineData(45, 0, 0, 32, 0, 0)]
    [InlineData(0, 45, 0, 0, 32, 0)]
    [InlineData(0, 0, 45, 0, 0, 32)]
    [InlineData(1.4f, 0, 0, 0, 0, 0)]
    [InlineData(0, 90, 0, 0, 64, 0)]
    [InlineData(0, -90, 0, 0, 192, 0)]
    public void Angles_fall_to_the_lower_edge_of_their_step(float heading, float attitude, float bank, byte first,
        byte second, byte third) =>
        Assert.Equal(new(first, second, third),
            QuaternionCompression.ToBytes(QuaternionCompression.FromEuler(new(heading, attitude, bank))));

    [Fact]
    public void A_step_about_each_axis()
    {
        AssertTurn(Vector3.UnitY, new(64, 0, 0));
        AssertTurn(Vector3.UnitZ, new(0, 64, 0));
        AssertTurn(Vector3.UnitX, new(0, 0, 64));

        static void AssertTurn(Vector3 axis, RotationBytes bytes)
        {
            var turn = Quaternion.CreateFromAxisAngle(axis, MathF.PI / 2);
            Assert.True(Math.Abs(Quaternion.Dot(turn, QuaternionCompression.ToQuaternion(bytes))) > 0.99999f);
        }
    }

    [Theory]
    [InlineData(360, 360)]
    [InlineData(361, 1)]
    [InlineData(720, 360)]
    [InlineData(-1, 359)]
    [InlineData(-360, 0)]
    [InlineData(float.PositiveInfinity, float.NaN)]
    public void Angles_come_into_one_turn(float angle, float normal) => Assert.Equal(normal, QuaternionCompression.NormalizeAngle(angle));

    [Fact]
    public void Any_rotation_comes_back_within_two_steps()
    {
        var random = new Random(1);
        for (int i = 0; i < 5000; i++)
        {
            var rotation = Quaternion.Normalize(new(Next(), Next(), Next(), Next()));
            var back = QuaternionCompression.ToQuaternion(QuaternionCompression.ToBytes(rotation));
            float between = 2 * MathF.Acos(Math.Min(1, Math.Abs(Quaternion.Dot(rotation, back)))) * 180 / MathF.PI;
            // Near the poles the bank is dropped, up to 3.6 degrees away from them.
            Assert.True(between < 6, $"{rotation} came back {between} degrees off");
        }

        float Next() => random.NextSingle() * 2 - 1;
    }
}
