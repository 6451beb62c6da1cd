using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>A hall inside the mountain with crystals and a lake of lava, and the shaft from there up to the terrace.</summary>
static class Cave
{
    // In cells of the terrain. The hall's floor is the top of the layer below.
    const int Floor = 2, HallX = -11, HallZ = 19, Radius = 6, Top = (Ground.TerraceHeight - 2) / Land.CubeSize;
    const int ShaftX = -13, ShaftZ = 21;

    static readonly Vector3 shaft = new(ShaftX * Land.CubeSize + 2, 0, ShaftZ * Land.CubeSize + 2);

    public static void Dig(CubeModelBuilder terrain)
    {
        for (int x = HallX - Radius; x <= HallX + Radius; x++)
            for (int z = HallZ - Radius; z <= HallZ + Radius; z++)
                for (int y = 0; y < 5; y++)
                    if (Vector3.Distance(new(x, y * 1.1f, z), new(HallX, 0, HallZ)) < Radius - 0.4f)
                        terrain[x, Floor + y, z] = default;
        for (int z = 12; z < HallZ; z++)
            terrain.Clear(-8 - (z - 12) / 3, Floor, z, -7 - (z - 12) / 3, Floor + 1, z);

        // The lake fills the right half. A stream of lava comes out of the wall.
        for (int x = HallX + 1; x <= HallX + Radius; x++)
            for (int z = HallZ - 3; z <= HallZ + Radius; z++)
                if (terrain[x, Floor, z].IsEmpty && Vector2.Distance(new(x, z), new(HallX + 4, HallZ + 1.5f)) < 3.4f)
                    terrain[x, Floor - 1, z] = CubeShapes.Slope(MaterialIds.Lava, 3, 3);
        terrain.Fill(HallX + Radius, Floor - 1, HallZ + 1, HallX + Radius, Floor + 3, HallZ + 1, MaterialIds.Lava);

        // The landing of the lift, and the ramp to it. Players who fall into the shaft can walk out unhurt.
        terrain.Fill(ShaftX, Floor, ShaftZ - 1, ShaftX + 1, Floor, ShaftZ - 1, MaterialIds.Sandstone);
        terrain.Fill(ShaftX, Floor, ShaftZ - 2, ShaftX + 1, Floor, ShaftZ - 2, CubeShapes.Slope(MaterialIds.Sandstone, 2, 4));
        terrain.Fill(ShaftX, Floor, ShaftZ - 3, ShaftX + 1, Floor, ShaftZ - 3, CubeShapes.Slope(MaterialIds.Sandstone, 0, 2));
        // Smooth walls, so that nobody falls between them and the lift.
        for (int x = ShaftX - 1; x <= ShaftX + 2; x++)
            for (int z = ShaftZ - 1; z <= ShaftZ + 2; z++)
                for (int y = Floor + 1; y <= Top; y++)
                    if (terrain[x, y, z] is { IsEmpty: false } rock)
                        terrain[x, y, z] = CubeShapes.Cover(new(rock.Corners, new CubeCell(MaterialIds.GreyBricks).Materials),
                            rock[Face.Top]);
        terrain.Clear(ShaftX, Floor, ShaftZ, ShaftX + 1, Top, ShaftZ + 1);
        terrain.Fill(ShaftX, Floor - 1, ShaftZ, ShaftX + 1, Floor - 1, ShaftZ + 1, MaterialIds.Trampoline);
    }

    public static void Furnish(Site site)
    {
        float floor = (Floor - 0.5f) * Land.CubeSize;
        var crystals = site.Model(Crystals());
        foreach (var (x, z, degrees) in new[] { (-60, 68, 0), (-50, 60, 90), (-34, 66, 200), (-60, 80, 130) })
            Grow(x, z, degrees, 0.3f, 0.7f, 1);
        foreach (var (x, z, degrees) in new[] { (-56, 63, 40), (-27, 64, 10), (-44, 96, 80) })
            Grow(x, z, degrees, 1, 0.35f, 0.9f);
        foreach (var (x, z) in new[] { (-34, 76), (-26, 84), (-32, 90) })
            site.Light(new(x, floor + 3, z), 1, 0.4f, 0.1f, 10, 2.5f);
        Lantern.Stand(site, -22, 44);
        Lantern.Stand(site, -32, 38);

        Lift.Build(site, shaft, floor + Land.CubeSize, Ground.TerraceHeight);

        void Grow(float x, float z, float degrees, float red, float green, float light)
        {
            site.Place(crystals, new(x, floor, z), degrees);
            site.Light(new(x, floor + 3.5f, z), red, green, light);
        }
    }

    /// <summary>Five pointed stones of different heights.</summary>
    static CubeModelBuilder Crystals()
    {
        var crystals = new CubeModelBuilder();
        foreach (var (x, z, height, stuff) in new[] { (0, 0, 5, MaterialIds.Ice), (1, 0, 3, MaterialIds.Sky), (-1, 1, 3, MaterialIds.Ice),
            (0, -1, 2, MaterialIds.Sky), (-1, -1, 1, MaterialIds.Ice), (1, 2, 1, MaterialIds.Sky) })
        {
            crystals.Fill(x, 0, z, x, height - 1, z, stuff);
            crystals[x, height, z] = CubeShapes.Taper(stuff, 4, 0);
        }
        return crystals;
    }
}
