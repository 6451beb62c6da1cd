using System.Numerics;

namespace Pavuro.Worlds;

/// <summary>Random values that are the same on every run and every computer.</summary>
static class Noise
{
    public static uint Hash(int x, int y, int z)
    {
        uint hash = (uint)(x * 374761393 + y * 668265263 + z * 974711);
        hash = (hash ^ hash >> 13) * 1274126177;
        return hash ^ hash >> 16;
    }

    /// <summary>Smooth noise from 0 to 1. The size is the approximate width of its waves.</summary>
    public static float At(Vector2 place, float size, int layer)
    {
        var at = place / size;
        int x = (int)MathF.Floor(at.X), y = (int)MathF.Floor(at.Y);
        float u = Smooth(at.X - x), v = Smooth(at.Y - y);
        return float.Lerp(float.Lerp(Value(x, y), Value(x + 1, y), u), float.Lerp(Value(x, y + 1), Value(x + 1, y + 1), u), v);

        float Value(int a, int b) => (Hash(a, b, layer) & 0xffff) / 65535f;
    }

    /// <summary>Smoothstep: 0 below the first value, 1 above the second, and a smooth curve between them.</summary>
    public static float Step(float from, float to, float value) => Smooth(Math.Clamp((value - from) / (to - from), 0, 1));

    static float Smooth(float t) => t * t * (3 - 2 * t);
}
