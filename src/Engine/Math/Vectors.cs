using System.Numerics;

namespace Pavuro.Engine;

public static class Vectors
{
    /// <summary>The vector with length 1, or zero if it is too short to have a direction.</summary>
    public static Vector3 Normalize(Vector3 vector)
    {
        float length = vector.Length();
        return length > 1e-5f ? vector / length : Vector3.Zero;
    }

    /// <summary>Interpolates from <paramref name="a"/> at 0 to <paramref name="b"/> at 1. Values outside this range are clamped.</summary>
    public static Vector3 Lerp(Vector3 a, Vector3 b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);

    /// <summary>Rotates from one vector to the other around the origin, while the length changes linearly.</summary>
    public static Vector3 Slerp(Vector3 a, Vector3 b, float t)
    {
        t = Math.Clamp(t, 0, 1);
        float lengthA = a.Length(), lengthB = b.Length();
        if (lengthA < 1e-6f || lengthB < 1e-6f)
            return Lerp(a, b, t);
        var direction = Vector3.Transform(a / lengthA, Quaternion.Slerp(Quaternion.Identity, Rotations.FromTo(a, b), t));
        return direction * (lengthA + (lengthB - lengthA) * t);
    }

    public static Vector3 MoveTowards(Vector3 current, Vector3 target, float step)
    {
        var way = target - current;
        float length = way.Length();
        return length <= step || length == 0 ? target : current + way / length * step;
    }

    /// <summary>Follows a target like a critically damped spring; see <see cref="Numbers.Spring"/>.</summary>
    public static Vector3 Spring(Vector3 current, Vector3 target, ref Vector3 velocity, float smoothTime, float seconds,
        float mostSpeed = float.PositiveInfinity)
    {
        if (seconds <= 0)
            return current;
        smoothTime = MathF.Max(1e-4f, smoothTime);
        var change = ClampLength(current - target, mostSpeed * smoothTime);
        var goal = current - change;
        float rate = 2 / smoothTime, decay = Numbers.SpringDecay(rate * seconds);
        var push = (velocity + change * rate) * seconds;
        velocity = (velocity - push * rate) * decay;
        var next = goal + (change + push) * decay;
        if (Vector3.Dot(target - current, next - target) > 0)
        {
            next = target;
            velocity = default;
        }
        return next;
    }

    /// <summary>The largest component, such as the longest side of a box.</summary>
    public static float MaxComponent(Vector3 vector) => MathF.Max(vector.X, MathF.Max(vector.Y, vector.Z));

    public static Vector3 ClampLength(Vector3 vector, float most)
    {
        float length = vector.Length();
        return length > most ? vector * (most / length) : vector;
    }

    /// <summary>The angle in degrees, from 0 to 180. Returns 0 if one of the vectors has no length.</summary>
    public static float Angle(Vector3 from, Vector3 to)
    {
        float scale = MathF.Sqrt(from.LengthSquared() * to.LengthSquared());
        return scale < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(from, to) / scale, -1, 1)) * (180 / MathF.PI);
    }

    /// <summary>The angle in degrees, from -180 to 180. Positive for a rotation around <paramref name="axis"/>.</summary>
    public static float SignedAngle(Vector3 from, Vector3 to, Vector3 axis) =>
        MathF.CopySign(Angle(from, to), Vector3.Dot(axis, Vector3.Cross(from, to)));

    /// <summary>The component of a vector along a normal of any length.</summary>
    public static Vector3 Project(Vector3 vector, Vector3 normal)
    {
        float squared = normal.LengthSquared();
        return squared < 1e-15f ? Vector3.Zero : normal * (Vector3.Dot(vector, normal) / squared);
    }
}
