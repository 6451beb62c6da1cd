using System.Numerics;

namespace Pavuro.Worlds;

/// <summary>The layout of the island: the coast, the hills, and the paths between interesting places.</summary>
static class Ground
{
    public static readonly Vector2 Village = new(0, -58), Field = new(58, -72), Hill = new(88, 16), Tree = new(-94, -46);

    public static readonly Vector2 Mountain = new(-50, 108), Terrace = new(-50, 86), Pool = new(-70, 2);

    /// <summary>Height of the terrace under the peak, where the lift ends and the slide starts.</summary>
    public const int TerraceHeight = 58;

    /// <summary>From the jetty over the square and the bridge to the meadow, and up to the lighthouse.</summary>
    static readonly TerrainPath path =
        new(new(0, 1, -104), new(0, 6, -88), new(0, 6, -58), new(0, 6, -22), new(0, 6, 16), new(20, 8, 30), new(44, 14, 42),
        new(70, 22, 46), new(90, 28, 36), new(88, 30, 20));

    /// <summary>From the meadow to the cave.</summary>
    static readonly TerrainPath cavePath = new(new(0, 6, 18), new(-8, 6, 30), new(-20, 6, 42), new(-32, 6, 54));

    /// <summary>From there into the far forest.</summary>
    static readonly TerrainPath woodPath = new(new(59, 19, 44), new(64, 18, 62), new(74, 15, 82), new(84, 13, 100));

    /// <summary>Between the houses to the trampolines.</summary>
    static readonly TerrainPath treePath = new(new(-2, 6, -45), new(-24, 6, -45), new(-45, 6, -46));

    static readonly TerrainPath stream =
        new(new(-70, -4, 2), new(-40, -3, -2), new(-12, -3, -4), new(14, -3, -4), new(48, -3, -14), new(84, -4, -40),
        new(130, -6, -62), new(190, -12, -80));

    /// <summary>From the peak into the pool.</summary>
    static readonly TerrainPath slide =
        new(new(-62, 58, 86), new(-75, 50, 89), new(-88, 39, 84), new(-97, 28, 72), new(-98, 19, 57), new(-92, 11, 42),
        new(-83, 4, 27), new(-74, -3, 12));

    /// <summary>Rocks in the sea.</summary>
    static readonly (float X, float Z, float Radius, float Height)[] rocks =
        [(-142, -128, 18, 12), (-124, -146, 9, 7), (96, -142, 14, 9), (186, -36, 16, 20), (176, 62, 12, 14), (30, 196, 20, 24),
            (-186, 30, 14, 13)];

    /// <summary>The way out of the pool, and the landing place for boats on the largest rock.</summary>
    static readonly TerrainPath shore = new(new(-70, -5, 2), new(-64, 0, -14), new(-56, 6, -32), new(-46, 6, -42)),
        landing = new(new(-104, -3, -124), new(-118, 0, -125), new(-142, 9, -128));

    static readonly (TerrainPath Way, float Width)[] freeWays =
        [(path, 7), (cavePath, 9), (woodPath, 7), (treePath, 8), (stream, 12), (slide, 15), (landing, 7)];

    static readonly (Vector2 Place, float Radius)[] freePlaces =
        [(new(0, -100), 24), (Village, 44), (Field, 18), (Hill, 22), (Hill - new Vector2(6, 16), 26), (Terrace, 12),
            (Quarry.Place, Quarry.Radius + 2)];

    public static void Shape(Land land)
    {
        land.Shape((place, _) => Coast(place));
        foreach (var (x, z, radius, top) in rocks)
            land.Shape((place, height) => Vector2.Distance(place, new(x, z)) is var away && away < radius
                ? MathF.Max(height, top * (1.1f - away / radius) + 3 * Noise.At(place, 7, 10)) : height);
        land.Shape((place, height) => height + Lighthouse(place) + Peak(place));
        land.Level(Village, 6, 36, 14);
        land.Level(path, 4, 8);
        land.Level(cavePath, 5, 8);
        land.Level(woodPath, 4, 8);
        land.Level(Hill, 30, 13, 12);
        land.Level(Tree, 10, 7, 10);
        land.Level(Field, 6, 17, 10);
        Dig(land);
        land.Level(shore, 5, 7);
        land.Level(landing, 6, 7);
        land.Settle();
        Cover(land);
    }

    /// <summary>Whether a position has to stay free of objects.</summary>
    public static bool IsFree(Vector2 place) =>
        !freeWays.Any(free => free.Way.DistanceTo(place) < free.Width)
            && !freePlaces.Any(free => Vector2.Distance(free.Place, place) < free.Radius);

    static float Coast(Vector2 place)
    {
        float angle = MathF.Atan2(place.X, -place.Y);   // 0 in the south, increasing to the right
        float capes = 12 * MathF.Sin(3 * angle + 2) + 8 * MathF.Sin(5 * angle + 1)
            + 30 * (Noise.At(place, 45, 6) - 0.5f) * Noise.Step(0.3f, 0.6f, MathF.Abs(angle));
        float harbor = 52 * MathF.Exp(-angle * angle / 0.15f);
        float inland = 150 + capes - harbor - place.Length();
        if (inland < 0)
            // Its end is too deep to be visible.
            return -1 - 17 * Noise.Step(0, 110, -inland) - 16 * Noise.Step(70, 130, -inland) - 2 * Noise.At(place, 30, 1);
        // The north and the east are steep.
        float cliff = Noise.Step(0.9f, 1.5f, MathF.Abs(angle)) * 9 * Noise.Step(0, 5, inland);
        float hills = (Noise.At(place, 34, 2) - 0.35f) * 8 * Noise.Step(24, 60, inland);
        return -1 + 3 * Noise.Step(0, 14, inland) + 4 * Noise.Step(14, 34, inland) + cliff + hills;
    }

    static float Lighthouse(Vector2 place) => 24 * Noise.Step(66, 6, Vector2.Distance(place, Hill));

    static float Peak(Vector2 place)
    {
        var from = place - Mountain;
        float away = from.Length(), angle = MathF.Atan2(from.X, from.Y);
        float ridges = 1 + 0.13f * MathF.Sin(5 * angle + away * 0.05f) + 0.25f * (Noise.At(place, 18, 3) - 0.5f);
        return 84 * MathF.Pow(MathF.Max(0, 1 - away / (84 * ridges)), 1.3f);
    }

    /// <summary>The slide from the terrace, the pool at its end, and the stream from there to the sea.</summary>
    static void Dig(Land land)
    {
        land.Shape((place, height) =>
        {
            var (distance, level) = slide.Nearest(place);
            float bowl = level + MathF.Min(distance * distance / 18, 6) * Noise.Step(12, 26, Vector2.Distance(place, Terrace));
            return float.Lerp(bowl, height, Noise.Step(11, 17, distance));
        });
        land.Level(Terrace, TerraceHeight, 11, 4);
        land.Shape((place, height) => MathF.Min(height, float.Lerp(-3, height, Noise.Step(4, 19, stream.DistanceTo(place)))));
        land.Shape((place, height) => MathF.Min(height, float.Lerp(-5, height, Noise.Step(9, 32, Vector2.Distance(place, Pool)))));
    }

    static void Cover(Land land)
    {
        land.Cover((place, height, rise, _) =>
        {
            float rough = Noise.At(place, 9, 4) * 4;
            bool isMountain = Vector2.Distance(place, Mountain) < 84;
            if (height < 2.6f && rise < 4 && !isMountain)
                return MaterialIds.Sand;
            if (isMountain && height > 46 + 2 * rough)
                return MaterialIds.Snow;
            if (isMountain && height > 20 + 2 * rough)
                return MaterialIds.DarkRock;
            if (rise > 4)
                return MaterialIds.Rock;
            return MaterialIds.Grass;
        });
        land.Cover((place, height, _, old) => height < 0 || Vector2.Distance(place, Terrace) < 9 ? old : slide.DistanceTo(place) switch
        {
            < 9 => MaterialIds.Ice,
            < 13 => MaterialIds.Snow,
            _ => old,
        });
        land.Cover((place, height, _, old) =>
            path.DistanceTo(place) < 3.4f && (stream.DistanceTo(place) > 20 || height > 5.9f) ? MaterialIds.Earth : old);
        land.Cover(cavePath, 3.4f, MaterialIds.Earth);
        land.Cover(woodPath, 3.4f, MaterialIds.Earth);
        land.Cover(treePath, 2, MaterialIds.Earth);
        land.Cover((place, height, _, old) =>
            height < 3 && shore.DistanceTo(place) < 8 || height < 6 && landing.DistanceTo(place) < 8 ? MaterialIds.Sand : old);
        land.Cover((place, _, _, old) =>
            Vector2.Distance(place, Village) < 13 || Vector2.Distance(place, Hill) < 9 ? MaterialIds.Cobble : old);
    }
}
