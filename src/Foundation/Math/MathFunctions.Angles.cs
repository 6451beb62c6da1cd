namespace Pavuro.Foundation;

public static partial class MathFunctions
{
    const float ToDegrees = 180 / MathF.PI;

    /// <summary>Radians, positive against the clock.</summary>
    public static float SignedAngle(Vector2 a, Vector2 b) => MathF.Atan2(a.X * b.Y - a.Y * b.X, Vector2.Dot(a, b));

    /// <summary>Radians, positive for a turn about the normal.</summary>
    public static float SignedAngle(Vector3 a, Vector3 b, Vector3 normal) =>
        MathF.Atan2(Vector3.Dot(normal, Vector3.Cross(a, b)), Vector3.Dot(a, b));

    /// <summary>Degrees from forward: right 90, back 180, left 270.</summary>
    public static float Yaw(Vector3 dir) => (SignedAngle(Vector3.UnitZ, -dir, Vector3.UnitY) + MathF.PI) * ToDegrees;

    /// <summary>Degrees from up, in the plane that the normal stands on.</summary>
    public static float Pitch(Vector3 dir, Vector3 planeNormal) => (SignedAngle(Vector3.UnitY, -dir, planeNormal) + MathF.PI) * ToDegrees;

    /// <summary>Degrees from forward, seen from above; negative to the left.</summary>
    public static float SignedYawFromLocalDirection(Vector3 d)
    {
        var flat = Vectors.Normalize(new(d.X, 0, d.Z));
        float angle = Vectors.Angle(Vector3.UnitZ, flat);
        return flat.X < 0 ? -angle : angle;
    }

    /// <summary>Degrees below the horizon: straight up -90, level 0, straight down 90.</summary>
    public static float PitchFromLocalDirection(Vector3 d) => Vectors.Angle(Vector3.UnitY, d) - 90;

    public static Quaternion QuaternionFromAngleAndAxis(float angle, Vector3 axis) => Rotations.AngleAxis(angle, axis);

    /// <summary>The same angle from 0 to below 360.</summary>
    public static float NormalizeAngle(float degrees) => Numbers.WrapAngle(degrees);

    /// <summary>Follows a turn about the up axis, by this frame's share of the way.</summary>
    public static Quaternion InertiaY(Vector3 eulerFrom, Vector3 eulerTo, float speed) =>
        Rotations.Slerp(Rotations.AngleAxis(eulerFrom.Y, Vector3.UnitY), Rotations.AngleAxis(eulerTo.Y, Vector3.UnitY), Time.Delta * speed);

    /// <summary>Follows a turn about the right axis, by this frame's share of the way.</summary>
    public static Quaternion InertiaX(Vector3 eulerFrom, Vector3 eulerTo, float speed) =>
        Rotations.Slerp(Rotations.AngleAxis(eulerFrom.X, Vector3.UnitX), Rotations.AngleAxis(eulerTo.X, Vector3.UnitX), Time.Delta * speed);
}
