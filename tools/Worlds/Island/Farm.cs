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
        site.Place(bale, place + new Vector3(-16, 0, -3), 25);
        site.Place(bale, place + new Vector3(-17, 0, 1), -40);
    }

    static CubeSculpture Wheat()
    {
        var wheat = new CubeSculpture();
        for (int x = 4 - 2 * Width; x <= 2 * Width - 4; x++)
            for (int z = 4 - 2 * Depth; z <= 2 * Depth - 4; z += 3)
                if (Noise.Hash(x, z, 11) % 9 is var chance && chance > 0)
                {
                    wheat[x, 0, z] = Cut.Taper(Stuff.Meadow, 2, 3);
                    wheat[x, 1, z] = Cut.Taper(Stuff.Yellow, 3, chance > 4 ? 1 : 2, chance > 2 ? 4 : 3);
                }
        return wheat;
    }

    /// <summary>Two rails between posts. The side towards the village is open in the middle.</summary>
    static CubeSculpture Fence()
    {
        var fence = new CubeSculpture();
        foreach (var (x, z, turn, half) in new[] { (0, -Depth, 0, Width), (0, Depth, 2, Width), (-Width, 0, 1, Depth),
            (Width, 0, 3, Depth) })
        {
            var side = fence.From(x, 0, z, turn);
            for (int i = -half; i <= half; i++)
                if (turn != 1 || Math.Abs(i) > 2)
                {
                    side[i, 0, 0] = i % 3 == 0 ? Cut.Box(Stuff.DarkWood, 1, 0, 1, 3, 4, 3) : Cut.Box(Stuff.Wood, 0, 2, 1, 4, 3, 2);
                    side[i, 1, 0] = i % 3 == 0 ? Cut.Taper(Stuff.DarkWood, 2, 0, 1) : default;
                }
        }
        return fence;
    }

    static CubeSculpture Scarecrow()
    {
        var figure = new CubeSculpture();
        figure.Fill(0, 0, 0, 0, 3, 0, Cut.Box(Stuff.DarkWood, 1, 0, 1, 3, 4, 3));
        figure.Fill(-2, 4, 0, 2, 4, 0, Cut.Box(Stuff.Red, 0, 1, 1, 4, 4, 3));
        figure.Fill(0, 3, 0, 0, 4, 0, Stuff.Red);
        figure[0, 5, 0] = Cut.Taper(Stuff.Straw, 3, 4);
        figure[0, 6, 0] = Cut.Taper(Stuff.DarkWood, 4, 2, 2);
        return figure;
    }

    static CubeSculpture Bale()
    {
        var bale = new CubeSculpture();
        bale.Fill(-1, 0, 0, 1, 1, 1, Stuff.Yellow);
        bale.Round(Stuff.Yellow);
        return bale;
    }
}
