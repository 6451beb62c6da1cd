using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>Plants and decorations of the canyon.</summary>
static class Desert
{
    /// <summary>Gives the rock layers: one in three is red, with a pale one above it.</summary>
    public static void Layer(CubeSculpture terrain)
    {
        foreach (var (place, cube) in terrain.Cells.Where(cell => cell.Value[Face.Left] == Stuff.Clay).ToArray())
        {
            // The layers are slightly tilted.
            byte band = (Math.Abs(place.Y + (place.X + 48) / 14) % 4) switch { 1 => Stuff.Orange, 2 => Stuff.Sandstone, _ => Stuff.Clay };
            if (band != Stuff.Clay)
                terrain[place.X, (int)place.Y, place.Z] = new(cube.Corners, new CubeCell(band).Materials);
        }
    }

    public static CubeSculpture Cactus()
    {
        var cactus = new CubeSculpture();
        cactus.Fill(0, 0, 0, 0, 6, 0, Stuff.Moss);
        cactus.Fill(1, 3, 0, 2, 3, 0, Stuff.Moss);
        cactus.Fill(2, 4, 0, 2, 5, 0, Stuff.Moss);
        cactus.Fill(-2, 2, 0, -1, 2, 0, Stuff.Moss);
        cactus.Fill(-2, 3, 0, -2, 4, 0, Stuff.Moss);
        cactus.Round(Stuff.Moss);
        cactus[0, 7, 0] = Cut.Taper(Stuff.Pink, 3, 2, 2);
        cactus[2, 6, 0] = Cut.Taper(Stuff.Pink, 3, 2, 2);
        return cactus;
    }

    /// <summary>The ribs of a huge skeleton. Players can run through below them.</summary>
    public static CubeSculpture Ribs()
    {
        var ribs = new CubeSculpture();
        int[] sizes = [3, 4, 5, 5, 4, 3];
        for (int i = 0; i < sizes.Length; i++)
        {
            int half = sizes[i], z = 2 * i;
            ribs.Fill(0, half + 1, z, 0, half + 1, z + 1, Stuff.Snow);
            foreach (int side in new[] { -1, 1 })
            {
                ribs.Fill(side, half + 1, z, side * (half - 1), half + 1, z, Stuff.Snow);
                ribs.Fill(side * half, 0, z, side * half, half, z, Stuff.Snow);
            }
        }
        ribs.Round(Stuff.Snow);
        return ribs;
    }
}
