/*
 * Builds the tower as one cube model, then adds lights for the stairs and the lamp. The model is
 * made solid first, hollowed out, and then fitted with a gallery, stairs, lamp, roof and openings,
 * so later steps overwrite earlier ones. Gallery and Roof follow from the number of flights, and
 * the lights use them too.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>A tower on the hill, with stairs to a gallery that overlooks everything.</summary>
static class Lighthouse
{
    const int Flights = 8, Gallery = Flights * Stairs.Rise, Roof = Gallery + 5;

    public static void Build(Site site)
    {
        var place = new Vector3(Ground.Hill.X, 30, Ground.Hill.Y);
        // The half turn puts the door, which is at negative z in the model, on the side of
        // positive z. The lights below are in world coordinates and don't turn with it.
        site.Place(site.Model(Build()), place, 180);
        // One above every landing.
        var corner = new Vector2(-2.5f);
        // Each step is a quarter turn around the axis: (-2.5, -2.5), (2.5, -2.5), (2.5, 2.5),
        // (-2.5, 2.5), and so on.
        for (int i = 1; i < Flights; i++, corner = new(-corner.Y, corner.X))
            site.Light(place + new Vector3(corner.X, i * Stairs.Rise + 2, corner.Y), 1, 0.8f, 0.5f, 6.5f, 1.2f);
        // Around the lamp: lights shine through cubes, but only light surfaces that face them.
        foreach (var (x, z) in new[] { (-4, 0), (4, 0), (0, -4), (0, 4) })
            site.Light(place + new Vector3(x, Gallery + 2, z), 1, 0.85f, 0.5f, 7, 1.8f);
    }

    static CubeModelBuilder Build()
    {
        var tower = new CubeModelBuilder();
        for (int y = 0; y < Gallery; y++)
            Disc(y, y < 12 ? 6.9f : 6.4f, new(y / 6 % 2 == 0 ? MaterialIds.Snow : MaterialIds.Red));
        // Has to come before the gallery floor, the central pillar and the stairs, which reach
        // into this space and would be cleared as well.
        tower.Clear(-3, 0, -3, 3, Gallery - 1, 3);
        Disc(Gallery - 1, 8.3f, new(MaterialIds.DarkRock));
        Ring(Gallery, 8.3f, 7.3f, CubeShapes.Box(MaterialIds.Iron, 1, 0, 1, 3, 3, 3));
        tower.Fill(-1, 0, -1, 1, Gallery, 1, MaterialIds.Snow);
        Stairs.Build(tower, Flights, MaterialIds.Wood, MaterialIds.DarkWood);

        // The lamp, under a roof on four posts.
        tower.Fill(-1, Gallery + 1, -1, 1, Gallery + 2, 1, MaterialIds.Yellow);
        foreach (var (x, z) in new[] { (-4, -4), (4, -4), (-4, 4), (4, 4) })
            tower.Fill(x, Gallery, z, x, Roof - 1, z, CubeShapes.Box(MaterialIds.Iron, 1, 0, 1, 3, 4, 3));
        // The radius shrinks from 6.6 over 4.9 and 3.2 to 1.5, which makes a stepped cone.
        for (int i = 0; i < 4; i++)
            Disc(Roof + i, 6.6f - 1.7f * i, new(MaterialIds.Red));
        tower.Fill(0, Roof + 4, 0, 0, Roof + 6, 0, CubeShapes.Box(MaterialIds.Iron, 1, 0, 1, 3, 4, 3));

        // The door, and windows all the way up.
        tower.Clear(-1, 0, -7, 1, 3, -4);
        // Every window is a quarter turn from the one below and cuts from the edge of the shaft
        // through the wall.
        for (int i = 1; i < Flights - 1; i++)
            tower.From(0, i * Stairs.Rise + 3, 0, -i).Clear(4, 0, 0, 7, 1, 0);
        tower.Round(MaterialIds.Snow, MaterialIds.Red, MaterialIds.DarkRock);
        return tower;

        // The inner radius is exclusive, so it takes -1 to include the center, where the distance
        // is 0.
        void Disc(int y, float radius, CubeCell cube) => Ring(y, radius, -1, cube);

        void Ring(int y, float outer, float inner, CubeCell cube)
        {
            // Cells beyond 9 are not visited, so a larger radius needs a larger loop.
            for (int x = -9; x <= 9; x++)
                for (int z = -9; z <= 9; z++)
                    if (MathF.Sqrt(x * x + z * z) is var away && away <= outer && away > inner)
                        tower[x, y, z] = cube;
        }
    }
}
