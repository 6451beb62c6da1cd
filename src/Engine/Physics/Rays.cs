using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Distances along a ray to round shapes. Infinite if the ray misses. It must start outside.</summary>
public static class Rays
{
    /// <summary>To a sphere around the origin.</summary>
    public static float ToBall(Vector3 start, Vector3 direction, float radius)
    {
        // Computed from the ray's point closest to the center, which is precise at any distance.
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

    // The ray starts outside, so a shape with a negative distance is behind it. Rounding errors are tolerated.
    static float Ahead(float distance) => distance >= 0 ? distance : distance > -1e-5f ? 0 : float.PositiveInfinity;
}
