/*
 * Builds the island from one height function, which the ground, the trees and the spawn points
 * share, so nothing floats or gets buried when it changes. All cubes are collected in a dictionary
 * first and become a single terrain prototype at the end. Coordinates count coarse cubes until
 * Above turns them into meters.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>A round island with a beach, some trees and spawn points for two teams. Test worlds are built on it.</summary>
public static class SmallIsland
{
    /// <summary>One cube of the coarse terrain is as large as 4 x 4 x 4 cubes of the fine terrain, which covers it.</summary>
    const float TerrainScale = 4;
    /// <summary>
    /// The center of the first of four fine cubes in the coarse cube around 0, which reaches from
    /// -2 to 2.
    /// </summary>
    static readonly Vector3 fineTerrainPosition = new(-1.5f);

    const int Radius = 18;
    const byte Grass = 11, Earth = 8, Sand = 3, Stone = 32, Trunk = 53, Leaves = 10;

    public static World Create()
    {
        var world = new World();
        var land = new Dictionary<IntVector, CubeCell>();
        for (int x = -Radius; x <= Radius; x++)
            for (int z = -Radius; z <= Radius; z++)
                BuildColumn(land, x, z);
        // All five lie within 12.6 cubes of the middle, before the slope begins, so they stand on
        // grass.
        foreach (var (x, z) in new[] { (-9, 4), (7, 8), (10, -6), (-5, -10), (2, 12) })
            BuildTree(land, x, Height(x, z), z);

        int root = world.Root.Id;
        world.CreateModel(WorldObjectType.CubeModelPrototypeTerrain, root, Vector3.Zero, world.CreatePrototype(land, TerrainScale));
        world.CreateModel(WorldObjectType.CubeModelTerrainFineGrained, root, fineTerrainPosition, world.CreatePrototype([], 1));
        world.Create(WorldObjectType.SpawnPointBlue, root, Above(-3, 0));
        world.Create(WorldObjectType.SpawnPointRed, root, Above(3, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI));
        return world;
    }

    static void BuildColumn(Dictionary<IntVector, CubeCell> land, int x, int z)
    {
        int top = Height(x, z);
        // Leaves the sea floor empty, which makes the island round within the square: at (0, 18)
        // the height is -4.
        if (top < -3)
            return;
        // In the middle, where the top is 1, this gives stone from -4 to -2, earth at -1 and 0,
        // and grass at 1.
        for (int y = -4; y <= top; y++)
            Put(land, x, y, z, y < top - 2 ? Stone : y < top ? Earth : top < 0 ? Sand : Grass);
    }

    static void BuildTree(Dictionary<IntVector, CubeCell> land, int x, int ground, int z)
    {
        for (int y = 1; y <= 3; y++)
            Put(land, x, ground + y, z, Trunk);
        // The limit of 2 cuts the eight corners off a 3 x 3 x 3 crown. The last condition spares
        // the top of the trunk, which leaves would replace.
        for (int dx = -1; dx <= 1; dx++)
            for (int dy = 3; dy <= 5; dy++)
                for (int dz = -1; dz <= 1; dz++)
                    if (dx * dx + dz * dz + (dy - 4) * (dy - 4) <= 2 && (dx != 0 || dz != 0 || dy > 3))
                        Put(land, x + dx, ground + dy, z + dz, Leaves);
    }

    /// <summary>Flat in the middle, then gentle waves, and a slope into the sea.</summary>
    static int Height(int x, int z)
    {
        float distance = MathF.Sqrt(x * x + z * z);
        float waves = distance < 5 ? 0 : 1.2f * MathF.Sin(x * 0.45f) * MathF.Cos(z * 0.38f);
        // Floor is needed because a cast alone rounds negative heights up. The middle gets 1, with
        // its surface at (1 + 0.5) * 4 = 6 m, the ground height that TestArenas relies on.
        return (int)MathF.Floor(1.5f + waves - MathF.Max(0, distance - Radius * 0.7f) * 0.9f);
    }

    /// <summary>
    /// The surface is half a cube above the center of the top cube, and 0.1 m more keeps players
    /// out of it.
    /// </summary>
    static Vector3 Above(int x, int z) => new(x * TerrainScale, (Height(x, z) + 0.5f) * TerrainScale + 0.1f, z * TerrainScale);

    static void Put(Dictionary<IntVector, CubeCell> land, int x, int y, int z, byte material) =>
        land[new(x, y, z)] = new CubeCell(material);
}
