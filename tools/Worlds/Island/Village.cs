/*
 * Lays out the village: four house designs set up eight times, a well, two stalls, two benches and
 * lanterns. Build gives every place as an offset from Ground.Village. Its local function At turns
 * most of them into positions at one fixed height, and Settle puts up a house with its lights.
 * Well, Stall and Bench only return cube models around their own origin. Stall and Bench have
 * their front toward negative z, so the degrees given to Site.Place decide where they look.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>Eight houses around a square with a well.</summary>
static class Village
{
    /// <summary>
    /// The height in meters that At gives to its positions. It is not read from the land, so the
    /// ground must be level at 6 here, or houses and stalls would float or sink.
    /// </summary>
    const float Level = 6;

    public static void Build(Site site)
    {
        var cottage = new House(4, 4, 4, MaterialIds.Plaster, MaterialIds.Tiles, MaterialIds.Blue, MaterialIds.Red);
        var farm = new House(4, 6, 5, MaterialIds.Cream, MaterialIds.Tiles, MaterialIds.Red, MaterialIds.Yellow);
        var inn = new House(5, 6, 6, MaterialIds.Plaster, MaterialIds.Navy, MaterialIds.DarkRed, MaterialIds.Pink);
        var smithy = new House(4, 4, 4, MaterialIds.Bricks, MaterialIds.DarkWood, MaterialIds.Orange, MaterialIds.Amber);

        // Degrees: 0 opens to the south, 90 to the west, 180 to the north.
        Settle(inn, 20, 2, 90, isAwake: true);
        Settle(cottage, 19, -16, 90);
        Settle(smithy, 16, 20, 90, isAwake: true);
        Settle(farm, -20, 4, -90);
        Settle(cottage, -18, -13, -90, isAwake: true);
        Settle(farm, -17, 22, -90);
        Settle(cottage, 33, -10, 0);
        Settle(smithy, -34, -8, 0, isAwake: true);

        // Beside the path, which leads straight on.
        site.Place(site.Model(Well()), At(-6, 0));
        var stall = site.Model(Stall());
        site.Place(stall, At(8, -10), 90);
        site.Place(stall, At(-8, 10), -90);
        var bench = site.Model(Bench());
        // 90 would look due west. 105 and 75 turn the benches 15 degrees to the north and to the
        // south, so they fan out.
        site.Place(bench, At(6, 4), 105);
        site.Place(bench, At(6, -3), 75);
        foreach (var (x, z) in new[] { (-5, -14), (5, -14), (-5, 14), (5, 14), (4, -30), (4, 28) })
            Lantern.Stand(site, Ground.Village.X + x, Ground.Village.Y + z);

        void Settle(House house, float x, float z, float degrees, bool isAwake = false)
        {
            // The house stands higher than the ground by its floor height, but the 3.4 m of the
            // first light count from the ground.
            var floor = At(x, z) + new Vector3(0, House.FloorHeight, 0);
            site.Place(site.Model(house.Build), floor, degrees);
            site.Light(At(x, z) + new Vector3(0, 3.4f, 0), 1, 0.75f, 0.42f, 8);
            // Lights shine through cubes, but only light surfaces that face them. So it is in front of the window that it seems to shine
            // out of.
            if (isAwake)
                site.Light(floor + Vector3.Transform(house.GableWindow - Vector3.UnitZ, Site.Turned(degrees)), 1, 0.72f, 0.34f, 3.2f, 2.6f);
        }

        static Vector3 At(float x, float z) => new(Ground.Village.X + x, Level, Ground.Village.Y + z);
    }

    static CubeModelBuilder Well()
    {
        var well = new CubeModelBuilder();
        well.Fill(-2, 0, -2, 2, 0, 2, MaterialIds.GreyBricks);
        // Shapes count in quarters of a cube. This replaces the inner 3 x 3 of the 5 x 5 base, so
        // it must come after it, and its surface stays half a cube below the rim.
        well.Fill(-1, 0, -1, 1, 0, 1, CubeShapes.Box(MaterialIds.Sky, 0, 0, 0, 4, 2, 4));
        foreach (int x in new[] { -2, 2 })
            well.Fill(x, 1, 0, x, 3, 0, CubeShapes.Box(MaterialIds.DarkWood, 1, 0, 1, 3, 4, 3));
        well.Fill(-1, 3, 0, 1, 3, 0, CubeShapes.Box(MaterialIds.Wood, 0, 1, 1, 4, 3, 3));
        well[0, 2, 0] = CubeShapes.Taper(MaterialIds.Wood, 2, 3, 2);
        foreach (int turn in new[] { 0, 2 })
        {
            // Turn 2 is half a turn, so the row drawn at z = -1 also appears at z = 1. Each side
            // rises from 0 at the eaves to 3 quarters, the height of the ridge between them.
            var roof = well.From(0, 4, 0, turn);
            roof.Fill(-3, 0, -1, 3, 0, -1, CubeShapes.Slope(MaterialIds.Tiles, 0, 3));
        }
        well.Fill(-3, 4, 0, 3, 4, 0, CubeShapes.Box(MaterialIds.Tiles, 0, 0, 0, 4, 3, 4));
        well.Round(MaterialIds.GreyBricks);
        return well;
    }

    /// <summary>A table with fruit under a striped awning.</summary>
    static CubeModelBuilder Stall()
    {
        var stall = new CubeModelBuilder();
        stall.Fill(-2, 0, 0, 2, 0, 0, MaterialIds.Wood);
        // Needs an entry for each x from -2 to 2, because x + 2 is the index.
        byte[] fruit = [MaterialIds.Red, MaterialIds.Orange, MaterialIds.Grass, MaterialIds.Yellow, MaterialIds.Purple];
        for (int x = -2; x <= 2; x++)
        {
            stall[x, 1, 0] = CubeShapes.Taper(fruit[x + 2], 3, 2, 1);
            byte stripe = x % 2 == 0 ? MaterialIds.Red : MaterialIds.Cream;
            // The function places each corner, with i, j and k 0 or 1, in quarters of a cube. Over
            // the three rows the underside goes from 0 to 2, 2 to 3, and stays at 3, so they join
            // into one sheet, a quarter thick and steepest in front.
            stall[x, 3, -1] = CubeShapes.Of(stripe, (i, j, k) => (4 * i, j + 2 * k, 4 * k));
            stall[x, 3, 0] = CubeShapes.Of(stripe, (i, j, k) => (4 * i, 2 + j + k, 4 * k));
            stall[x, 3, 1] = CubeShapes.Of(stripe, (i, j, k) => (4 * i, 3 + j, 4 * k));
        }
        foreach (int x in new[] { -2, 2 })
            stall.Fill(x, 0, 1, x, 2, 1, CubeShapes.Box(MaterialIds.DarkWood, 1, 0, 1, 3, 4, 3));
        return stall;
    }

    static CubeModelBuilder Bench()
    {
        var bench = new CubeModelBuilder();
        // The middle starts a quarter above the ground and the ends at 0, so the ends serve as
        // legs.
        bench[0, 0, 0] = CubeShapes.Box(MaterialIds.Wood, 0, 1, 0, 4, 2, 4);
        bench[-1, 0, 0] = bench[1, 0, 0] = CubeShapes.Box(MaterialIds.Wood, 0, 0, 0, 4, 2, 4);
        bench.Fill(-1, 0, 1, 1, 0, 1, CubeShapes.Box(MaterialIds.DarkWood, 0, 0, 0, 4, 4, 1));
        return bench;
    }
}
