/*
 * Builds one cube model from terrain, trees and a cabin, then puts a light in the cabin. Heights
 * come from Top, which depends on nothing but x and z, so terrain, trees and cabin agree on where
 * the ground is. Ground offers the same answer to other classes, even before Start has run: it
 * floors the position, so -3.5 falls in cell -4, and adds 1.
 */
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The land of the evening scene: hills, a beach, a path, trees and a cabin, all made of cubes.</summary>
sealed class Island : Component
{
    const byte Red = 1, Sand = 3, Earth = 8, LightGrass = 10, Grass = 11, DarkGrass = 12, Rock = 21, Brick = 30, Wood = 31,
        Cobble = 32, DarkWood = 53;
    /// <summary>
    /// Reaches past 33, where Top is down to -4 in every direction, so the outer edge lies below
    /// SeaLevel.
    /// </summary>
    const int Radius = 34;

    internal const float SeaLevel = 0.55f;

    static readonly (int X, int Z, int Height)[] trees =
        [(-13, 8, 5), (-11, -6, 4), (9, 9, 5), (14, 3, 4), (-3, 13, 6), (4, 14, 4), (-17, 1, 5), (18, -3, 5), (-8, 16, 4),
            (12, 15, 6), (-15, -9, 4)];

    /// <summary>Height of the surface at a position.</summary>
    internal static float Ground(Vector3 place) => Top((int)MathF.Floor(place.X), (int)MathF.Floor(place.Z)) + 1;

    protected override void Start()
    {
        var loader = Object.Add(new MaterialLoader { LowResMaterials = Assets.Texture("atlas/materials-128") });
        var world = new OfflineCubeWorld { CubeModelMaterial = loader.CubeModelMaterial };
        var land = new RuntimePrototypeCubeModel(world.Inventory);
        for (int z = -Radius; z <= Radius; z++)
            for (int x = -Radius; x <= Radius; x++)
            {
                int top = Top(x, z);
                // Below the surface cube come two of earth, then rock; where top is 2 or less it
                // is sand instead. Top is at least -4, so a column has two cubes or more.
                for (int y = -5; y <= top; y++)
                    Put(x, y, z, y == top ? Surface(x, z, top) : top - y < 3 && top > 2 ? Earth : top > 2 ? Rock : Sand);
            }
        foreach (var (x, z, height) in trees)
            Tree(x, z, height);
        Cabin(-9, 5);
        world.Show(land, 1);
        world.Inventory.LateUpdate();

        void Put(int x, int y, int z, byte material) => land.AddCube(new(x, y, z), new(new CubeCell(material)));

        void Tree(int x, int z, int height)
        {
            int ground = Top(x, z) + 1;
            for (int y = 0; y < height; y++)
                Put(x, ground + y, z, DarkWood);
            // A flattened ball around the trunk's highest cube, at dy = 0. The last test leaves
            // out the trunk's own cells. The colour uses the trunk's x, not dx, so it alternates
            // by layer.
            for (int dx = -2; dx <= 2; dx++)
                for (int dy = -1; dy <= 2; dy++)
                    for (int dz = -2; dz <= 2; dz++)
                        if (dx * dx + dy * dy * 1.4f + dz * dz <= 5.5f && (dx | dz) != 0 | dy > 0)
                            Put(x + dx, ground + height + dy - 1, z + dz, (x + dy & 1) == 0 ? DarkGrass : Grass);
        }

        void Cabin(int x0, int z0)
        {
            const int Width = 7, Depth = 6, Height = 4;
            // Taken at the door's column, so floor and walls stay level on uneven land.
            int ground = Top(x0 + Width / 2, z0) + 1;
            for (int x = 0; x < Width; x++)
                for (int z = 0; z < Depth; z++)
                {
                    bool corner = x is 0 or Width - 1 && z is 0 or Depth - 1, wall = x is 0 or Width - 1 || z is 0 or Depth - 1;
                    Put(x0 + x, ground - 1, z0 + z, Cobble);
                    for (int y = 0; y < Height && wall; y++)
                    {
                        bool door = z == 0 && x == Width / 2 && y < 2,
                            window = y is 1 or 2 && (z == 0 && x is 1 or Width - 2 || x is 0 or Width - 1 && z is 2 or 3) && !corner;
                        if (!door && !window)
                            Put(x0 + x, ground + y, z0 + z, corner ? DarkWood : y == 0 ? Brick : Wood);
                    }
                }
            // Layers narrow by a row on both sides: z runs from -1 to 6 at step 0 and from 2 to 3
            // at step 3.
            for (int step = 0; step <= Depth / 2; step++)
                for (int x = -1; x <= Width; x++)
                    for (int z = step - 1; z <= Depth - step; z++)
                        Put(x0 + x, ground + Height + step, z0 + z, Red);
            var room = SceneObject.Create("Room", Object);
            room.Transform.Position = new(x0 + Width / 2f, ground + 2, z0 + Depth / 2f);
            room.Add(new Light { Color = "#FFB050", Range = 7, Intensity = 1.8f });
        }
    }

    static int Top(int x, int z)
    {
        float away = MathF.Sqrt(x * x + z * z);
        float hills = 4.5f + 2.6f * MathF.Sin(x * 0.21f + 1) * MathF.Cos(z * 0.17f) + 1.2f * MathF.Sin(x * 0.07f - z * 0.11f);
        // Flat within 11 of the middle, where 2.4 gives a top of 2, and fully hills from 20 on.
        float land = float.Lerp(2.4f, hills, Math.Clamp((away - 11) / 9, 0, 1));
        // The shore begins to fall between 17 and 23, shifted by three waves around the island,
        // and reaches -4 ten further out.
        return (int)MathF.Floor(float.Lerp(land, -4, Math.Clamp((away - 20 - 3 * MathF.Sin(MathF.Atan2(x, z) * 3)) / 10, 0, 1)));
    }

    /// <summary>
    /// The path to the cabin is three wide, centred on x = -2 at z = 0 and on x = -6 at z = 4,
    /// right before the door at (-6, 5).
    /// </summary>
    static byte Surface(int x, int z, int top)
    {
        // From the fire to the cabin's door, and down to the beach.
        bool path = z is >= 0 and < 5 && Math.Abs(x + 6 - (4 - z)) <= 1 || z < 0 && Math.Abs(x - 1 - (int)(2 * MathF.Sin(z * 0.3f))) <= 1
            || x * x + z * z < 12;
        // Tested before the path, so cobble ends where the beach begins.
        if (top <= 1)
            return Sand;
        return path ? Cobble : MathF.Sin(x * 0.9f) + MathF.Cos(z * 1.1f + x * 0.4f) > 0.8f ? LightGrass : Grass;
    }
}
