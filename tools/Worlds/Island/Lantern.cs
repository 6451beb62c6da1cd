/*
 * Places a small lantern model together with a light at the height of its lamp. Stand looks up the
 * ground height for Place, which takes the foot as given.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>A lantern on a post.</summary>
static class Lantern
{
    // Half the size of the cubes of houses.
    const float Size = 0.5f;
    /// <summary>
    /// Index of the yellow lamp cell. With the cap above it, the model has 7 cells, or 3.5 meters.
    /// </summary>
    const int Height = 5;

    public static void Stand(Site site, float x, float z) => Place(site, new(x, site.Land.HeightAt(x, z), z));

    public static void Place(Site site, Vector3 place)
    {
        site.Place(site.Model(Build, Size), place);
        // The middle of the lamp cell: (5 + 0.5) * 0.5 = 2.75 above the foot.
        site.Light(place + new Vector3(0, (Height + 0.5f) * Size, 0), 1, 0.66f, 0.3f, 9, 1.6f, halo: true);
    }

    static CubeModelBuilder Build()
    {
        var lantern = new CubeModelBuilder();
        lantern[0, 0, 0] = CubeShapes.Taper(MaterialIds.Iron, 4, 2);
        lantern.Fill(0, 1, 0, 0, Height - 1, 0, CubeShapes.Box(MaterialIds.Iron, 1, 0, 1, 3, 4, 3));
        lantern[0, Height, 0] = CubeShapes.Taper(MaterialIds.Yellow, 2, 4);
        lantern[0, Height + 1, 0] = CubeShapes.Taper(MaterialIds.Iron, 4, 2, 2);
        return lantern;
    }
}
