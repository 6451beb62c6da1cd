/*
 * Colors the canyon's rock and builds its cactus and skeleton models. Layer changes a finished
 * terrain in place and needs its clay to be there already, while the other methods each return a
 * new builder.
 */
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>Plants and decorations of the canyon.</summary>
static class Desert
{
    /// <summary>Gives the rock layers: one in three is red, with a pale one above it.</summary>
    public static void Layer(CubeModelBuilder terrain)
    {
        // The copy made by ToArray lets the loop write to the terrain while it goes through the
        // cells.
        foreach (var (place, cube) in terrain.Cells.Where(cell => cell.Value[Face.Left] == MaterialIds.Clay).ToArray())
        {
            // The layers are slightly tilted.
            byte band = (Math.Abs(place.Y + (place.X + 48) / 14) % 4) switch
            {
                1 => MaterialIds.Orange,
                2 => MaterialIds.Sandstone,
                _ => MaterialIds.Clay,
            };
            // Keeps the corners, so sloped rock stays sloped. At X -48 the red layer is at Y 1,
            // and at X -34 it is at Y 0.
            if (band != MaterialIds.Clay)
                terrain[place.X, (int)place.Y, place.Z] = new(cube.Corners, new CubeCell(band).Materials);
        }
    }

    public static CubeModelBuilder Cactus()
    {
        var cactus = new CubeModelBuilder();
        cactus.Fill(0, 0, 0, 0, 6, 0, MaterialIds.Moss);
        cactus.Fill(1, 3, 0, 2, 3, 0, MaterialIds.Moss);
        cactus.Fill(2, 4, 0, 2, 5, 0, MaterialIds.Moss);
        cactus.Fill(-2, 2, 0, -1, 2, 0, MaterialIds.Moss);
        cactus.Fill(-2, 3, 0, -2, 4, 0, MaterialIds.Moss);
        cactus.Round(MaterialIds.Moss);
        // The flowers go on after the rounding, one cell above the trunk and the right arm.
        cactus[0, 7, 0] = CubeShapes.Taper(MaterialIds.Pink, 3, 2, 2);
        cactus[2, 6, 0] = CubeShapes.Taper(MaterialIds.Pink, 3, 2, 2);
        return cactus;
    }

    /// <summary>The ribs of a huge skeleton. Players can run through below them.</summary>
    public static CubeModelBuilder Ribs()
    {
        var ribs = new CubeModelBuilder();
        int[] sizes = [3, 4, 5, 5, 4, 3];
        for (int i = 0; i < sizes.Length; i++)
        {
            // Each rib is one cell thick, but its piece of spine is two long, which bridges the
            // gap to the next rib.
            int half = sizes[i], z = 2 * i;
            ribs.Fill(0, half + 1, z, 0, half + 1, z + 1, MaterialIds.Snow);
            foreach (int side in new[] { -1, 1 })
            {
                ribs.Fill(side, half + 1, z, side * (half - 1), half + 1, z, MaterialIds.Snow);
                ribs.Fill(side * half, 0, z, side * half, half, z, MaterialIds.Snow);
            }
        }
        ribs.Round(MaterialIds.Snow);
        return ribs;
    }
}
