using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>Decorations of the islands in the sky, some of which show the way.</summary>
static class Winter
{
    /// <summary>Two pillars with a checkered beam over the start.</summary>
    public static CubeModelBuilder StartGate()
    {
        const int Half = 5, Height = 5;
        var gate = new CubeModelBuilder();
        foreach (int side in new[] { -Half, Half })
        {
            gate.Fill(side, 0, 0, side, Height, 0, MaterialIds.Red);
            gate.Put(side, Height + 1, 0, MaterialIds.Snow);
        }
        for (int x = 1 - Half; x < Half; x++)
            for (int y = Height - 1; y <= Height; y++)
                gate.Put(x, y, 0, (x + y) % 2 == 0 ? MaterialIds.Snow : MaterialIds.Iron);
        return gate;
    }

    /// <summary>A golden ring to run, jump and fly through. It is upright, in the cells 0.</summary>
    /// <param name="radius">Cells to the middle of its rim.</param>
    public static CubeModelBuilder Ring(int radius)
    {
        var ring = new CubeModelBuilder();
        for (int x = -radius - 1; x <= radius + 1; x++)
            for (int y = -radius - 1; y <= radius + 1; y++)
                if (MathF.Abs(MathF.Sqrt(x * x + y * y) - radius) < 0.6f)
                    ring.Put(x, y, 0, (x + y) % 2 == 0 ? MaterialIds.Yellow : MaterialIds.Amber);
        return ring;
    }

    /// <summary>A small flag for the edge of the path.</summary>
    public static CubeModelBuilder Pennant(byte color)
    {
        var pennant = new CubeModelBuilder();
        pennant.Fill(0, 0, 0, 0, 6, 0, CubeShapes.Box(MaterialIds.Iron, 1, 0, 1, 3, 4, 3));
        pennant.Fill(0, 5, 1, 0, 6, 1, CubeShapes.Box(color, 1, 0, 0, 3, 4, 4));
        pennant[0, 5, 2] = CubeShapes.Box(color, 1, 1, 0, 3, 4, 4);
        pennant[0, 6, 2] = CubeShapes.Box(color, 1, 0, 0, 3, 3, 4);
        return pennant;
    }

    public static CubeModelBuilder Snowman()
    {
        var snowman = new CubeModelBuilder();
        snowman.Ball(0, 2, 0, 2.6f, MaterialIds.Snow, 2.3f);
        snowman.Ball(0, 5, 0, 1.9f, MaterialIds.Snow);
        snowman.Ball(0, 8, 0, 1.5f, MaterialIds.Snow);
        snowman.Round(MaterialIds.Snow);
        // The snowman looks at players who arrive.
        snowman.Fill(0, 8, -2, 0, 8, -2, CubeShapes.Box(MaterialIds.Orange, 1, 1, 0, 3, 3, 4));
        snowman.Fill(-1, 6, -1, 1, 6, 1, CubeShapes.Box(MaterialIds.Red, 0, 1, 0, 4, 4, 4));
        snowman.Fill(-2, 10, -2, 2, 10, 2, CubeShapes.Box(MaterialIds.Iron, 0, 0, 0, 4, 1, 4));
        snowman.Fill(-1, 10, -1, 1, 11, 1, MaterialIds.Iron);
        return snowman;
    }

    /// <summary>Ice crystals as tall as a house.</summary>
    public static CubeModelBuilder Spires()
    {
        var spires = new CubeModelBuilder();
        foreach (var (x, z, height) in new[] { (0, 0, 6), (1, 0, 4), (-1, 1, 3), (0, -1, 2), (2, 1, 2) })
        {
            spires.Fill(x, 0, z, x, height - 1, z, height % 2 == 0 ? MaterialIds.Ice : MaterialIds.Sky);
            spires[x, height, z] = CubeShapes.Taper(height % 2 == 0 ? MaterialIds.Ice : MaterialIds.Sky, 4, 1);
        }
        return spires;
    }

    /// <summary>A striped balloon in the sky.</summary>
    public static CubeModelBuilder Balloon(byte one, byte other)
    {
        const float Radius = 5.5f;
        var balloon = new CubeModelBuilder();
        balloon.Ball(0, 13, 0, Radius, one, 6.5f);
        foreach (var place in balloon.Cells.Keys.ToArray())
            if ((int)MathF.Floor((MathF.Atan2(place.Z, place.X) + MathF.PI) / (MathF.PI / 4)) % 2 == 0)
                balloon.Put(place.X, place.Y, place.Z, other);
        foreach (var (x, z) in new[] { (-1, -1), (1, -1), (-1, 1), (1, 1) })
            balloon.Fill(x, 3, z, x, 7, z, CubeShapes.Box(MaterialIds.DarkWood, 1, 0, 1, 3, 4, 3));
        balloon.Fill(-1, 1, -1, 1, 2, 1, MaterialIds.Wood);
        balloon.Clear(0, 2, 0, 0, 2, 0);
        return balloon;
    }
}
