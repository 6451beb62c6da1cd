namespace Pavuro.Foundation;

public static partial class MathFunctions
{
    const float ToDegrees = 180 / MathF.PI;

    /// <summary>In radians, positive if counterclockwise.</summary>
    public static float SignedAngle(Vector2 a, Vector2 b) => MathF.Atan2(a.X * b.Y - a.Y * b.X, Vector2.Dot(a, b));

    /// <summary>In radians, positive for a rotation around the normal.</summary>
    public static float SignedAngle(Vector3 a, Vector3 b, Vector3 normal) =>
        MathF.Atan2(Vector3.Dot(normal, Vector3.Cross(a, b)), Vector3.Dot(a, b));

    /// <summary>In degrees from forward: right is 90, back 180, left 270.</summary>
    public static float Yaw(Vector3 dir) => (SignedAngle(Vector3.UnitZ, -dir, Vector3.UnitY) + MathF.PI) * ToDegrees;

    /// <summary>In degrees from up, in the plane with the given normal.</summary>
    public static float Pitch(Vector3 dir, Vector3 planeNormal) => (SignedAngle(Vector3.UnitY, -dir, planeNormal) + MathF.PI) * ToDegrees;

    /// <summary>In degrees from forward, seen from above; negative to the left.</summary>
    public static float SignedYawFromLocalDirection(Vector3 d)
    {
        var flat = Vectors.Normalize(new(d.X, 0, d.Z));
        float angle = Vectors.Angle(Vector3.UnitZ, flat);
        return flat.X < 0 ? -angle : angle;
    }

    /// <summary>In degrees below the horizon: straight up is -90, level 0, straight down 90.</summary>
    public static float PitchFromLocalDirection(Vector3 d) => Vectors.Angle(Vector3.UnitY, d) - 90;

    public static Quaternion QuaternionFromAngleAndAxis(float angle, Vector3 axis) => Rotations.AngleAxis(angle, axis);

    /// <summary>Returns the same angle in the range from 0 to below 360.</summary>
    public static float NormalizeAngle(float degrees) => Numbers.WrapAngle(degrees);

    /// <summary>Follows a rotation around the up axis, by the fraction for this frame.</summary>
    public static Quaternion InertiaY(Vector3 eulerFrom, Vector3 eulerTo, float speed) =>
        Rotations.Slerp(Rotations.AngleAxis(eulerFrom.Y, Vector3.UnitY), Rotations.AngleAxis(eulerTo.Y, Vector3.UnitY), Time.Delta * speed);

    /// <summary>Follows a rotation around the right axis, by the fraction for this frame.</summary>
    public static Quaternion InertiaX(Vector3 eulerFrom, Vector3 eulerTo, float speed) =>
        Rotations.Slerp(Rotations.AngleAxis(eulerFrom.X, Vector3.UnitX), Rotations.AngleAxis(eulerTo.X, Vector3.UnitX), Time.Delta * speed);
}
