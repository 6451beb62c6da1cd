using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Rotations in degrees. Angles are applied around z (roll), then x (pitch), then y (yaw).</summary>
public static class Rotations
{
    const float ToRadians = MathF.PI / 180, ToDegrees = 180 / MathF.PI;

    public static Quaternion FromAngles(float pitch, float yaw, float roll) =>
        Quaternion.CreateFromYawPitchRoll(yaw * ToRadians, pitch * ToRadians, roll * ToRadians);

    public static Quaternion FromAngles(Vector3 degrees) => FromAngles(degrees.X, degrees.Y, degrees.Z);

    /// <summary>The angles that <see cref="FromAngles(Vector3)"/> converts back into the same rotation, each from 0 to below 360.</summary>
    public static Vector3 ToAngles(Quaternion q)
    {
        float length = q.LengthSquared();
        if (length == 0)
            return Vector3.Zero;
        float sinPitch = 2 * (q.W * q.X - q.Y * q.Z) / length;
        float pitch, yaw, roll;
        if (MathF.Abs(sinPitch) > 0.999999f)
        {
            // Straight up or down: yaw and roll have the same axis, so roll is set to 0.
            pitch = MathF.CopySign(90, sinPitch);
            yaw = 2 * MathF.Atan2(q.Y, q.W) * ToDegrees;
            roll = 0;
        }
        else
        {
            pitch = MathF.Asin(sinPitch) * ToDegrees;
            yaw = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), length - 2 * (q.X * q.X + q.Y * q.Y)) * ToDegrees;
            roll = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), length - 2 * (q.X * q.X + q.Z * q.Z)) * ToDegrees;
        }
        return new(Numbers.WrapAngle(pitch), Numbers.WrapAngle(yaw), Numbers.WrapAngle(roll));
    }

    public static Quaternion AngleAxis(float degrees, Vector3 axis)
    {
        float length = axis.Length();
        return length < 1e-9f ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(axis / length, degrees * ToRadians);
    }

    /// <summary>
    /// The rotation that points z along <paramref name="forward"/>, with y as close to <paramref name="up"/> as possible.
    /// </summary>
    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
        float length = forward.Length();
        if (length < 1e-9f)
            return Quaternion.Identity;
        var z = forward / length;
        var x = Vector3.Cross(up, z);
        if (x.LengthSquared() < 1e-12f)
            return FromTo(Vector3.UnitZ, z);
        x = Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1)));
    }

    public static Quaternion Look(Vector3 forward) => Look(forward, Vector3.UnitY);

    /// <summary>The shortest rotation from one direction to another.</summary>
    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        float scale = MathF.Sqrt(from.LengthSquared() * to.LengthSquared());
        if (scale < 1e-12f)
            return Quaternion.Identity;
        float dot = Vector3.Dot(from, to) / scale;
        if (dot < -0.999999f)
        {
            var axis = Vector3.Cross(MathF.Abs(from.X) < 0.9f * from.Length() ? Vector3.UnitX : Vector3.UnitY, from);
            return AngleAxis(180, axis);
        }
        var cross = Vector3.Cross(from, to) / scale;
        return Quaternion.Normalize(new Quaternion(cross, 1 + dot));
    }

    /// <summary>Interpolates at constant speed along the shortest path.</summary>
    public static Quaternion Slerp(Quaternion a, Quaternion b, float t) => Quaternion.Slerp(a, b, Math.Clamp(t, 0, 1));

    /// <summary>The angle between two rotations in degrees, from 0 to 180.</summary>
    public static float Angle(Quaternion a, Quaternion b)
    {
        float dot = MathF.Abs(Quaternion.Dot(a, b));
        return dot > 0.999999f ? 0 : 2 * MathF.Acos(dot) * ToDegrees;
    }

    public static Quaternion TurnTowards(Quaternion current, Quaternion target, float degrees)
    {
        float angle = Angle(current, target);
        return angle <= degrees ? target : Quaternion.Slerp(current, target, degrees / angle);
    }
}
