using System.Numerics;

namespace Pavuro.Model;

/// <summary>A rotation in three bytes: heading (around y), attitude (around z) and bank (around x), each in 256 steps per turn.</summary>
public readonly record struct RotationBytes(byte Heading, byte Attitude, byte Bank) : IPacked<RotationBytes>
{
    static RotationBytes IPacked<RotationBytes>.Read(ReadOnlySpan<byte> bytes) =>
        bytes is [var heading, var attitude, var bank]
            ? new(heading, attitude, bank)
            : throw new ParameterException($"Rotation with {bytes.Length} bytes instead of 3");

    int IPacked<RotationBytes>.Write(Span<byte> bytes)
    {
        (bytes[0], bytes[1], bytes[2]) = (Heading, Attitude, Bank);
        return 3;
    }
}

/// <summary>Compresses rotations. Angles are rounded down to full steps.</summary>
public static class QuaternionCompression
{
    const float DegreesToByteFactor = 0.7111111f;
    const float ByteToDegreeFactor = 1.40625f;
    const float RadiansToDegrees = 57.29578f;
    const float DegreesToRadians = 0.017453292f;

    public static RotationBytes ToBytes(Quaternion rotation)
    {
        var angles = NormalizeAngles(ToEuler(rotation)) * DegreesToByteFactor;
        return new((byte)(int)angles.X, (byte)(int)angles.Y, (byte)(int)angles.Z);
    }

    public static Quaternion ToQuaternion(RotationBytes bytes) =>
        FromEuler(new Vector3(bytes.Heading, bytes.Attitude, bytes.Bank) * ByteToDegreeFactor);

    /// <summary>Heading, attitude and bank in degrees.</summary>
    public static Vector3 ToEuler(Quaternion q)
    {
        double sx = q.X * q.X, sy = q.Y * q.Y, sz = q.Z * q.Z, sw = q.W * q.W;
        double unit = sx + sy + sz + sw;
        double test = (double)(q.X * q.Y) + q.Z * q.W;

        double heading, attitude, bank;
        if (Math.Abs(test) > 0.499 * unit)
        {
            // When pointing straight up or down, heading and bank rotate around the same axis, so only heading is used.
            heading = 2 * Math.Sign(test) * Math.Atan2(q.X, q.W);
            attitude = Math.Sign(test) * Math.PI / 2;
            bank = 0;
        }
        else
        {
            heading = Math.Atan2((double)(2 * q.Y * q.W) - 2 * q.X * q.Z, sx - sy - sz + sw);
            attitude = Math.Asin(2 * test / unit);
            bank = Math.Atan2((double)(2 * q.X * q.W) - 2 * q.Y * q.Z, -sx + sy - sz + sw);
        }
        return new Vector3((float)heading, (float)attitude, (float)bank) * RadiansToDegrees;
    }

    /// <summary>From heading, attitude and bank in degrees.</summary>
    public static Quaternion FromEuler(Vector3 angles)
    {
        var halves = angles * DegreesToRadians / 2;
        var (s1, c1) = Math.SinCos(halves.X);
        var (s2, c2) = Math.SinCos(halves.Y);
        var (s3, c3) = Math.SinCos(halves.Z);
        return new(
            (float)(s1 * s2 * c3 + c1 * c2 * s3),
            (float)(s1 * c2 * c3 + c1 * s2 * s3),
            (float)(c1 * s2 * c3 - s1 * c2 * s3),
            (float)(c1 * c2 * c3 - s1 * s2 * s3));
    }

    public static Vector3 NormalizeAngles(Vector3 angles) =>
        new(NormalizeAngle(angles.X), NormalizeAngle(angles.Y), NormalizeAngle(angles.Z));

    /// <summary>Normalizes an angle to 0 to 360 degrees. 360 itself isn't changed.</summary>
    public static float NormalizeAngle(float angle)
    {
        if (angle is >= 0 and <= 360)
            return angle;
        float rest = angle % 360;
        if (angle < 0)
            return rest < 0 ? rest + 360 : 0;
        return rest == 0 ? 360 : rest;
    }
}
