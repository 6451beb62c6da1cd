using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>
/// Faster ways for players who can drive: a hamster ball for the slide, a hovercraft for the road beside the springs, with a gap that needs
/// speed, and a jetpack that just reaches the last island.
/// </summary>
static class Rides
{
    /// <summary>Half the width of the road, without its edges.</summary>
    const int Half = 3;

    public static void Place(Site site, Vector3 slideTop, Vector3 slideEnd, Vector3 springsTop, Vector3 ferryEnd)
    {
        // Hamster ball and hovercraft are aligned so that players who only drive straight on arrive.
        site.Vehicle(QBWorldObjectDocumentationType.HamsterBall, slideTop + new Vector3(5, 0, -2), 90);
        site.Vehicle(QBWorldObjectDocumentationType.Hovercraft, slideEnd + new Vector3(14, 0, 1), 180);
        site.Vehicle(QBWorldObjectDocumentationType.SmallJetpack, ferryEnd + new Vector3(-5, 0, 4), 180);

        float east = slideEnd.X + 14;
        site.Place(site.Model(Ground(2 * Half - 1, 13, 0)), new(east + 1, slideEnd.Y - 1, slideEnd.Z));
        Climb(site, 16, new(east, slideEnd.Y, slideEnd.Z - 22));
        Climb(site, 20, new(east, springsTop.Y - 10, springsTop.Z - 2));
        site.Place(site.Model(Ground(9, 13, 9)), new(east - 1, springsTop.Y - 1, springsTop.Z - 9));
    }

    /// <summary>Level ground, with a bank of snow that stops players who come too fast from the west.</summary>
    /// <param name="wall">Height of the bank at the southern end, for players who fly up the road.</param>
    static CubeModelBuilder Ground(int width, int length, int wall)
    {
        var ground = new CubeModelBuilder();
        ground.Fill(-width / 2, 0, -length / 2, width / 2, 0, length / 2, CubeShapes.Cover(new(MaterialIds.Ice), MaterialIds.Snow));
        ground.Fill(width / 2 + 1, 0, -length / 2, width / 2 + 1, 2, length / 2, MaterialIds.Snow);
        if (wall > 0)
            ground.Fill(-width / 2, 0, -length / 2 - 1, width / 2 + 1, wall, -length / 2 - 1, MaterialIds.Snow);
        return ground;
    }

    /// <summary>A road that climbs to the south by half a meter per meter of length.</summary>
    /// <param name="top">Its southern end, at the height of its foot.</param>
    static void Climb(Site site, int length, Vector3 top)
    {
        var road = new CubeModelBuilder();
        for (int i = 0; i < length; i++)
        {
            int quarters = 2 * (length - i), layer = (quarters + 3) / 4, near = quarters - 4 * (layer - 1);
            var row = road.From(i, layer - 1, 0, 1);
            row.Fill(-Half, 0, 0, Half, 0, 0, CubeShapes.Slope(MaterialIds.Wood, near, near - 2));
            row.Fill(-Half, -1, 0, Half, -1, 0, MaterialIds.DarkWood);
            foreach (int side in new[] { -Half - 1, Half + 1 })
                row.Fill(side, -1, 0, side, 1, 0, MaterialIds.Snow);
        }
        site.Place(site.Model(road), top, -90);
    }
}
