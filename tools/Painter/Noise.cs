using System.Numerics;

namespace Pavuro.Painter;

/// <summary>Irregular patterns that are tileable in the unit square.</summary>
static class Noise
{
    /// <summary>Returns the same number from 0 to 1 for the same arguments, on every computer.</summary>
    public static float At(int x, int y, int seed)
    {
        var h = unchecked((uint)(x * 374761393 + y * 668265263 + seed * 1442695041));
        h = (h ^ (h >> 13)) * 1274126177;
        h = (h ^ (h >> 16)) * 2246822519;
        return ((h ^ (h >> 15)) & 0xFFFFFF) / (float)0x1000000;
    }

    /// <summary>Soft hills and valleys from 0 to 1, with the given number of cells per side.</summary>
    public static float Soft(Vector2 p, int cells, int seed)
    {
        p *= cells;
        int x = (int)MathF.Floor(p.X), y = (int)MathF.Floor(p.Y);
        Vector2 f = p - new Vector2(x, y), s = f * f * (new Vector2(3) - 2 * f);
        float Corner(int dx, int dy) => At(Wrap(x + dx, cells), Wrap(y + dy, cells), seed);
        return float.Lerp(float.Lerp(Corner(0, 0), Corner(1, 0), s.X), float.Lerp(Corner(0, 1), Corner(1, 1), s.X), s.Y);
    }

    /// <summary>Hills with smaller hills on them.</summary>
    public static float Rough(Vector2 p, int cells, int seed) =>
        // Shifted, so that the three grids aren't visible.
        Soft(p, cells, seed) * 0.55f + Soft(p + new Vector2(0.137f, 0.071f), cells * 2, seed + 1) * 0.3f
        + Soft(p + new Vector2(0.053f, 0.191f), cells * 4, seed + 2) * 0.15f;

    /// <summary>Water: waves with many directions and lengths, from about -1 to 1.</summary>
    public static float Waves(Vector2 p, int seed)
    {
        var sum = 0f;
        for (var i = 0; i < 14; i++)
        {
            // Integer numbers of waves in both directions make it tileable.
            var wave = new Vector2(MathF.Round(At(i, 0, seed) * 12 - 6), MathF.Round(At(i, 1, seed) * 12 - 6));
            sum += MathF.Sin((Vector2.Dot(wave, p) + At(i, 2, seed)) * MathF.Tau) / (1.5f + wave.Length());
        }
        return sum * 0.6f;
    }

    /// <summary>
    /// Stones on an irregular grid. Returns the distance to the nearest joint, in widths of a stone, and the number of the stone.
    /// </summary>
    public static (float Joint, int Stone) Stones(Vector2 p, int columns, int rows, int seed, float disorder = 0.7f)
    {
        var size = new Vector2(columns, rows);
        p *= size;
        int x = (int)MathF.Floor(p.X), y = (int)MathF.Floor(p.Y);
        Vector2 nearest = default;
        var (best, stone) = (float.MaxValue, 0);
        Span<Vector2> centers = stackalloc Vector2[25];
        for (var i = 0; i < 25; i++)
        {
            int cx = x + i % 5 - 2, cy = y + i / 5 - 2;
            int wx = Wrap(cx, columns), wy = Wrap(cy, rows);
            var push = new Vector2(At(wx, wy, seed), At(wx, wy, seed + 1)) - new Vector2(0.5f);
            var shift = rows % 2 == 0 && Wrap(cy, 2) == 1 ? 0.5f : 0;
            centers[i] = new Vector2(cx + 0.5f + shift, cy + 0.5f) + push * disorder;
            var far = Vector2.DistanceSquared(centers[i], p);
            if (far < best)
                (best, stone, nearest) = (far, wx + wy * columns, centers[i]);
        }
        var joint = float.MaxValue;
        foreach (var center in centers)
            if (Vector2.DistanceSquared(center, nearest) > 1e-6f)
                joint = Math.Min(joint, Vector2.Dot((nearest + center) / 2 - p, Vector2.Normalize(center - nearest)));
        return (joint, stone);
    }

    static int Wrap(int value, int size) => (value % size + size) % size;
}
