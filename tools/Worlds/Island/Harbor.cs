/*
 * Builds the jetty and the boat as cube models and places them with the water, spawn points,
 * lanterns, barrels and crates. Build works in world coordinates, while Jetty and Boat return
 * models around their own origin, so things that stand on the jetty repeat its measures through
 * Deck, Shore, Length and Head. The land must be shaped before, because one crate takes its height
 * from it.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>The jetty where players arrive, with a boat beside it.</summary>
static class Harbor
{
    /// <summary>
    /// The jetty runs from Shore towards negative z, so its walkway ends at -102 - 34 = -136. Head
    /// is half the width of the platform there.
    /// </summary>
    const int Deck = 2, Shore = -102, Length = 34, Head = 5;

    public static void Build(Site site)
    {
        // Planks fill the upper half of the cells of height 0, so the model sits one below Deck to
        // get its surface to 1 + 1 = 2.
        site.Place(site.Model(Jetty()), new(0, Deck - 1, Shore));
        site.Place(site.Model(Boat()), new(13, -1, Shore - 22), 8);
        site.Create(WorldObjectType.WaterPlane, Vector3.Zero, new DataDictionary { { "waterColor", new[] { 0.16f, 0.52f, 0.72f } } });

        // The first view is over the beach to the village, with the mountain and the lighthouse behind it.
        site.Create(WorldObjectType.SpawnPointBlue, new(-0.9f, Deck + 0.1f, Shore - Length + 1));
        site.Create(WorldObjectType.SpawnPointBlue, new(0.9f, Deck + 0.1f, Shore - Length + 1));

        Lantern.Place(site, new(-Head, Deck, Shore - Length));
        Lantern.Place(site, new(Head, Deck, Shore - Length));
        Lantern.Place(site, new(-2, Deck, Shore - 8));
        Lantern.Place(site, new(2, Deck, Shore - 18));

        var barrel = new CubeModelBuilder();
        barrel[0, 0, 0] = CubeShapes.Taper(MaterialIds.DarkWood, 3, 4);
        barrel[0, 1, 0] = CubeShapes.Taper(MaterialIds.Wood, 4, 3, 2);
        var barrels = site.Model(barrel);
        site.Place(barrels, new(-4.5f, Deck, Shore - Length + 4));
        site.Place(barrels, new(-4.4f, Deck, Shore - Length + 5.2f));
        var crate = new CubeModelBuilder();
        crate.Put(0, 0, 0, MaterialIds.Wood);
        var crates = site.Model(crate, 1.5f);
        site.Place(crates, new(4.2f, Deck, Shore - Length + 4.5f), 12);
        site.Place(crates, new(-9, site.Land.HeightAt(-9, Shore + 8), Shore + 8), 30);
    }

    static CubeModelBuilder Jetty()
    {
        var jetty = new CubeModelBuilder();
        var plank = CubeShapes.Box(MaterialIds.Wood, 0, 2, 0, 4, 4, 4);
        jetty.Fill(-2, 0, -Length, 2, 0, 0, plank);
        jetty.Fill(-Head, 0, -Length - 2, Head, 0, -Length + 6, plank);
        jetty.Fill(-2, 0, 1, 2, 0, 2, CubeShapes.Box(MaterialIds.Wood, 0, 2, 0, 4, 4, 4));
        jetty.Fill(-2, 0, 3, 2, 0, 4, CubeShapes.Slope(MaterialIds.Wood, 4, 2));
        // Follows the planks, because each post replaces the plank in its cell with a full cube.
        // The rows at -36, -32 and -28 stand at the edges of the head, those from -24 to 0 at the
        // narrow walkway.
        for (int z = -Length - 2; z <= 0; z += 4)
        {
            int x = z <= -Length + 6 ? Head : 2;
            Post(-x, z);
            Post(x, z);
        }
        return jetty;

        void Post(int x, int z)
        {
            jetty.Fill(x, -12, z, x, -1, z, CubeShapes.Box(MaterialIds.DarkWood, 1, 0, 1, 3, 4, 3));
            jetty.Put(x, 0, z, MaterialIds.DarkWood);
            jetty[x, 1, z] = CubeShapes.Taper(MaterialIds.DarkWood, 2, 2, 3);
        }
    }

    /// <summary>A small sailing boat. Its deck is slightly above the water.</summary>
    static CubeModelBuilder Boat()
    {
        var boat = new CubeModelBuilder();
        for (int z = -5; z <= 6; z++)
        {
            // The bow tapers to a point: z = 5 gives 1 and z = 6 gives 0, where both sides are the
            // same cell.
            int half = z > 4 ? 6 - z : z < -4 ? 1 : 2;
            boat.Fill(-half, 0, z, half, 0, z, MaterialIds.DarkWood);
            boat.Fill(-half, 1, z, half, 1, z, CubeShapes.Box(MaterialIds.Wood, 0, 0, 0, 4, 1, 4));
            foreach (int side in new[] { -half, half })
                boat.Put(side, 1, z, MaterialIds.Red);
        }
        boat.Fill(-1, 1, -5, 1, 1, -5, MaterialIds.Red);
        // Comes before the mast and the sail, which use the same two materials and would otherwise
        // be in the model already.
        boat.Round(MaterialIds.DarkWood, MaterialIds.Red);
        boat.Fill(0, 1, 1, 0, 12, 1, CubeShapes.Box(MaterialIds.DarkWood, 1, 0, 1, 3, 4, 3));
        // The sail gets shorter towards the top, as the division drops the fraction: y = 3 reaches
        // back to z = -5, y = 11 only to -1. Rows 3, 7 and 11 are red.
        for (int y = 3; y <= 11; y++)
            for (int z = 0; z >= -(12 - y) / 2 - 1; z--)
                boat[0, y, z] = CubeShapes.Box(y % 4 == 3 ? MaterialIds.Red : MaterialIds.Cream, 2, 0, 0, 3, 4, 4);
        return boat;
    }
}
