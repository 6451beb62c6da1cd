using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>
/// The ground, with a height for every corner of the terrain's cubes. Positions and heights are in meters, and the sea is at 0. Callers
/// change heights and materials. Only <see cref="ToCubes"/> converts them to cubes.
/// </summary>
/// <param name="reach">Cubes from the center of the world to its edge. Beyond the land they form the sea floor.</param>
sealed class Land(int reach)
{
    public const int CubeSize = 4;

    const int Bottom = -13;
    readonly float[,] heights = new float[2 * reach + 2, 2 * reach + 2];
    readonly byte[,] ground = new byte[2 * reach + 1, 2 * reach + 1];

    int Corners => 2 * reach + 2;

    /// <summary>Computes a new height for every corner, from its position and current height.</summary>
    public void Shape(Func<Vector2, float, float> shape)
    {
        for (int x = 0; x < Corners; x++)
            for (int z = 0; z < Corners; z++)
                heights[x, z] = shape(CornerAt(x, z), heights[x, z]);
    }

    /// <summary>Chooses the material of every cube of the surface, from its position, height and slope.</summary>
    public void Cover(Func<Vector2, float, float, byte, byte> choose)
    {
        for (int x = 0; x < Corners - 1; x++)
            for (int z = 0; z < Corners - 1; z++)
            {
                var (low, high) = Range(x, z);
                ground[x, z] = choose(CornerAt(x, z) + new Vector2(CubeSize / 2), (low + high) / 2, high - low, ground[x, z]);
            }
    }

    /// <summary>Levels the ground along a path, up to the half width, and blends it with its surroundings.</summary>
    public void Level(TerrainPath way, float halfWidth, float blend) => Shape((place, height) =>
    {
        var (distance, level) = way.Nearest(place);
        return float.Lerp(level, height, Noise.Step(halfWidth, halfWidth + blend, distance));
    });

    /// <summary>Levels a circle.</summary>
    public void Level(Vector2 middle, float level, float radius, float blend) => Shape((place, height) =>
        float.Lerp(level, height, Noise.Step(radius, radius + blend, Vector2.Distance(place, middle))));

    public void Cover(TerrainPath way, float halfWidth, byte material) =>
        Cover((place, _, _, old) => way.DistanceTo(place) <= halfWidth ? material : old);

    public float HeightAt(float x, float z)
    {
        float column = (x + CubeSize / 2) / CubeSize + reach, row = (z + CubeSize / 2) / CubeSize + reach;
        int i = (int)column, j = (int)row;
        return float.Lerp(float.Lerp(heights[i, j], heights[i + 1, j], column - i), float.Lerp(heights[i, j + 1], heights[i + 1, j + 1],
            column - i), row - j);
    }

    public byte CoverAt(float x, float z) => ground[IndexOf(x), IndexOf(z)];

    /// <summary>The height difference within the cube at this position. If it is larger than a cube, this is a cliff.</summary>
    public float RiseAt(float x, float z)
    {
        var (low, high) = Range(IndexOf(x), IndexOf(z));
        return high - low;
    }

    /// <summary>
    /// Rounds all heights to steps that corners can have, so that slopes join without edges: the top of a cube must not be in another layer
    /// of cubes than its neighbor's. Ground that is steeper than a cube becomes a cliff.
    /// </summary>
    public void Settle()
    {
        Shape((_, height) => MathF.Round(height));
        var settled = new bool[Corners, Corners];
        for (bool changed = true; changed;)
        {
            changed = false;
            for (int x = 0; x < Corners - 1; x++)
                for (int z = 0; z < Corners - 1; z++)
                {
                    var (low, high) = Range(x, z);
                    float border = LayerAbove(low) * CubeSize - CubeSize / 2;
                    if (border <= low)
                        border += CubeSize;
                    if (high > border && high - low <= CubeSize + 1)
                        changed |= Pull(x, z, border);
                }
        }

        // Moves the free corner that is nearest to the border between two layers onto the border.
        bool Pull(int x, int z, float border)
        {
            var nearest = (X: -1, Z: -1);
            float best = float.MaxValue;
            foreach (var (i, j) in new[] { (x, z), (x + 1, z), (x, z + 1), (x + 1, z + 1) })
                if (!settled[i, j] && heights[i, j] != border && MathF.Abs(heights[i, j] - border) < best)
                    (nearest, best) = ((i, j), MathF.Abs(heights[i, j] - border));
            if (nearest.X < 0)
                return false;
            heights[nearest.X, nearest.Z] = border;
            return settled[nearest.X, nearest.Z] = true;
        }
    }

    /// <summary>Returns the cubes of the terrain: the surface material on top, then earth, then rock.</summary>
    public CubeModelBuilder ToCubes()
    {
        var cubes = new CubeModelBuilder();
        for (int x = 0; x < Corners - 1; x++)
            for (int z = 0; z < Corners - 1; z++)
            {
                var (_, high) = Range(x, z);
                int top = LayerAbove(high) - 1, bottom = top * CubeSize - CubeSize / 2;
                for (int y = Bottom; y < top; y++)
                    cubes.Put(x - reach, y, z - reach, Under(ground[x, z], top - y));
                var surface = CubeShapes.Of(Under(ground[x, z], 1),
                    (i, j, k) => (4 * i, j == 0 ? 0 : Math.Clamp((int)heights[x + i, z + k] - bottom, 0, 4), 4 * k));
                cubes[x - reach, top, z - reach] = CubeShapes.Cover(surface, ground[x, z]);
            }
        return cubes;
    }

    static byte Under(byte cover, int depth) => cover switch
    {
        MaterialIds.Sand => depth < 3 ? MaterialIds.Sand : MaterialIds.Rock,
        MaterialIds.Grass or MaterialIds.Meadow or MaterialIds.Moss or MaterialIds.Earth =>
            depth < 2 ? MaterialIds.Earth : MaterialIds.Rock,
        MaterialIds.Snow => depth < 2 ? MaterialIds.Snow : MaterialIds.DarkRock,
        _ => cover,
    };

    /// <summary>The lowest layer of cubes whose bottom is at this height or above it.</summary>
    static int LayerAbove(float height) => (int)MathF.Ceiling((height + CubeSize / 2) / CubeSize);

    int IndexOf(float place) => (int)((place + CubeSize / 2) / CubeSize + reach);

    Vector2 CornerAt(int x, int z) => new((x - reach) * CubeSize - CubeSize / 2, (z - reach) * CubeSize - CubeSize / 2);

    (float Low, float High) Range(int x, int z)
    {
        float a = heights[x, z], b = heights[x + 1, z], c = heights[x, z + 1], d = heights[x + 1, z + 1];
        return (MathF.Min(MathF.Min(a, b), MathF.Min(c, d)), MathF.Max(MathF.Max(a, b), MathF.Max(c, d)));
    }
}
