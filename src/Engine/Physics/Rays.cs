using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Distances along a ray to round things; infinite when it misses. The ray starts outside.</summary>
public static class Rays
{
    /// <summary>To a ball around the origin.</summary>
    public static float ToBall(Vector3 start, Vector3 direction, float radius)
    {
        // Measured from the point of the ray nearest to the centre: exact from far away, too.
        float middle = -Vector3.Dot(start, direction);
        var offset = start + direction * middle;
        float rest = radius * radius - offset.LengthSquared();
        if (rest < 0)
            return float.PositiveInfinity;
        float half = MathF.Sqrt(rest);
        return Ahead(middle - half);
    }

    public static float ToCapsule(Vector3 start, Vector3 direction, Vector3 from, Vector3 to, float radius)
    {
        var line = to - from;
        float shift = Vector3.Dot((from + to) * 0.5f - start, direction);
        var offset = start + direction * shift - from;
        float lineSquared = line.LengthSquared();
        float along = Vector3.Dot(line, direction), place = Vector3.Dot(line, offset);
        float a = lineSquared - along * along;
        float b = lineSquared * Vector3.Dot(offset, direction) - place * along;
        float c = lineSquared * (offset.LengthSquared() - radius * radius) - place * place;
        if (a > lineSquared * 1e-7f)
        {
            float rest = b * b - a * c;
            if (rest < 0)
                return float.PositiveInfinity;
            float enter = (-b - MathF.Sqrt(rest)) / a;
            float meets = place + enter * along;
            if (meets > 0 && meets < lineSquared)
                return Ahead(enter + shift);
            return ToBall(start - (meets <= 0 ? from : to), direction, radius);
        }
        return MathF.Min(ToBall(start - from, direction, radius), ToBall(start - to, direction, radius));
    }

    // Since the ray starts outside, it has left behind whatever it entered before its start; rounding apart.
    static float Ahead(float distance) => distance >= 0 ? distance : distance > -1e-5f ? 0 : float.PositiveInfinity;
}
