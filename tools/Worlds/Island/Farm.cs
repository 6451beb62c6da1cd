/*
 * Puts wheat, a fence, a scarecrow and two bales around Ground.Field, at the height of 6 to which
 * Ground levels it. Each model is built around its own origin and then placed relative to the
 * field's center. Wheat and scarecrow are scaled by 0.5, so two of their cells make one unit.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>A fenced wheat field east of the village, with a scarecrow.</summary>
static class Farm
{
    const int Width = 11, Depth = 8;

    public static void Build(Site site)
    {
        var place = new Vector3(Ground.Field.X, 6, Ground.Field.Y);
        site.Place(site.Model(Wheat(), 0.5f), place);
        site.Place(site.Model(Fence()), place);
        site.Place(site.Model(Scarecrow(), 0.5f), place + new Vector3(2, 0, 1), 200);
        var bale = site.Model(Bale());
        // The bales lie outside the fence, whose west side is at -11, but within the radius of 18
        // that Ground.IsFree keeps clear.
        site.Place(bale, place + new Vector3(-16, 0, -3), 25);
        site.Place(bale, place + new Vector3(-17, 0, 1), -40);
    }

    static CubeModelBuilder Wheat()
    {
        var wheat = new CubeModelBuilder();
        // The last x is 18 cells, or 9 units, which leaves 2 units to the fence at 11.
        for (int x = 4 - 2 * Width; x <= 2 * Width - 4; x++)
            for (int z = 4 - 2 * Depth; z <= 2 * Depth - 4; z += 3)
                if (Noise.Hash(x, z, 11) % 9 is var chance && chance > 0)
                {
                    // One hash decides everything: 0 leaves a gap, 1 and 2 give a shorter ear, 5
                    // to 8 a narrower tip.
                    wheat[x, 0, z] = CubeShapes.Taper(MaterialIds.Meadow, 2, 3);
                    wheat[x, 1, z] = CubeShapes.Taper(MaterialIds.Yellow, 3, chance > 4 ? 1 : 2, chance > 2 ? 4 : 3);
                }
        return wheat;
    }

    /// <summary>Two rails between posts. The side towards the village is open in the middle.</summary>
    static CubeModelBuilder Fence()
    {
        var fence = new CubeModelBuilder();
        foreach (var (x, z, turn, half) in new[] { (0, -Depth, 0, Width), (0, Depth, 2, Width), (-Width, 0, 1, Depth),
            (Width, 0, 3, Depth) })
        {
            // In the turned frame, i runs along the side, so one loop serves all four. Turn 1 is
            // the west side, where -2 to 2 stays open.
            var side = fence.From(x, 0, z, turn);
            for (int i = -half; i <= half; i++)
                if (turn != 1 || Math.Abs(i) > 2)
                {
                    side[i, 0, 0] = i % 3 == 0 ? CubeShapes.Box(MaterialIds.DarkWood, 1, 0, 1, 3, 4, 3)
                        : CubeShapes.Box(MaterialIds.Wood, 0, 2, 1, 4, 3, 2);
                    side[i, 1, 0] = i % 3 == 0 ? CubeShapes.Taper(MaterialIds.DarkWood, 2, 0, 1) : default;
                }
        }
        return fence;
    }

    static CubeModelBuilder Scarecrow()
    {
        var figure = new CubeModelBuilder();
        figure.Fill(0, 0, 0, 0, 3, 0, CubeShapes.Box(MaterialIds.DarkWood, 1, 0, 1, 3, 4, 3));
        figure.Fill(-2, 4, 0, 2, 4, 0, CubeShapes.Box(MaterialIds.Red, 0, 1, 1, 4, 4, 3));
        // Replaces the top of the post and the middle of the arms with a full-width body.
        figure.Fill(0, 3, 0, 0, 4, 0, MaterialIds.Red);
        figure[0, 5, 0] = CubeShapes.Taper(MaterialIds.Straw, 3, 4);
        figure[0, 6, 0] = CubeShapes.Taper(MaterialIds.DarkWood, 4, 2, 2);
        return figure;
    }

    static CubeModelBuilder Bale()
    {
        var bale = new CubeModelBuilder();
        bale.Fill(-1, 0, 0, 1, 1, 1, MaterialIds.Yellow);
        bale.Round(MaterialIds.Yellow);
        return bale;
    }
}
