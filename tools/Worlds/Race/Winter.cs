using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>Decorations of the islands in the sky, some of which show the way.</summary>
static class Winter
{
    /// <summary>Two pillars with a checkered beam over the start.</summary>
    public static CubeSculpture StartGate()
    {
        const int Half = 5, Height = 5;
        var gate = new CubeSculpture();
        foreach (int side in new[] { -Half, Half })
        {
            gate.Fill(side, 0, 0, side, Height, 0, Stuff.Red);
            gate.Put(side, Height + 1, 0, Stuff.Snow);
        }
        for (int x = 1 - Half; x < Half; x++)
            for (int y = Height - 1; y <= Height; y++)
                gate.Put(x, y, 0, (x + y) % 2 == 0 ? Stuff.Snow : Stuff.Iron);
        return gate;
    }

    /// <summary>A golden ring to run, jump and fly through. It is upright, in the cells 0.</summary>
    /// <param name="radius">Cells to the middle of its rim.</param>
    public static CubeSculpture Ring(int radius)
    {
        var ring = new CubeSculpture();
        for (int x = -radius - 1; x <= radius + 1; x++)
            for (int y = -radius - 1; y <= radius + 1; y++)
                if (MathF.Abs(MathF.Sqrt(x * x + y * y) - radius) < 0.6f)
                    ring.Put(x, y, 0, (x + y) % 2 == 0 ? Stuff.Yellow : Stuff.Amber);
        return ring;
    }

    /// <summary>A small flag for the edge of the path.</summary>
    public static CubeSculpture Pennant(byte colour)
    {
        var pennant = new CubeSculpture();
        pennant.Fill(0, 0, 0, 0, 6, 0, Cut.Box(Stuff.Iron, 1, 0, 1, 3, 4, 3));
        pennant.Fill(0, 5, 1, 0, 6, 1, Cut.Box(colour, 1, 0, 0, 3, 4, 4));
        pennant[0, 5, 2] = Cut.Box(colour, 1, 1, 0, 3, 4, 4);
        pennant[0, 6, 2] = Cut.Box(colour, 1, 0, 0, 3, 3, 4);
        return pennant;
    }

    public static CubeSculpture Snowman()
    {
        var snowman = new CubeSculpture();
        snowman.Ball(0, 2, 0, 2.6f, Stuff.Snow, 2.3f);
        snowman.Ball(0, 5, 0, 1.9f, Stuff.Snow);
        snowman.Ball(0, 8, 0, 1.5f, Stuff.Snow);
        snowman.Round(Stuff.Snow);
        // The snowman looks at players who arrive.
        snowman.Fill(0, 8, -2, 0, 8, -2, Cut.Box(Stuff.Orange, 1, 1, 0, 3, 3, 4));
        snowman.Fill(-1, 6, -1, 1, 6, 1, Cut.Box(Stuff.Red, 0, 1, 0, 4, 4, 4));
        snowman.Fill(-2, 10, -2, 2, 10, 2, Cut.Box(Stuff.Iron, 0, 0, 0, 4, 1, 4));
        snowman.Fill(-1, 10, -1, 1, 11, 1, Stuff.Iron);
        return snowman;
    }

    /// <summary>Ice crystals as tall as a house.</summary>
    public static CubeSculpture Spires()
    {
        var spires = new CubeSculpture();
        foreach (var (x, z, height) in new[] { (0, 0, 6), (1, 0, 4), (-1, 1, 3), (0, -1, 2), (2, 1, 2) })
        {
            spires.Fill(x, 0, z, x, height - 1, z, height % 2 == 0 ? Stuff.Ice : Stuff.Sky);
            spires[x, height, z] = Cut.Taper(height % 2 == 0 ? Stuff.Ice : Stuff.Sky, 4, 1);
        }
        return spires;
    }

    /// <summary>A striped balloon in the sky.</summary>
    public static CubeSculpture Balloon(byte one, byte other)
    {
        const float Radius = 5.5f;
        var balloon = new CubeSculpture();
        balloon.Ball(0, 13, 0, Radius, one, 6.5f);
        foreach (var place in balloon.Cells.Keys.ToArray())
            if ((int)MathF.Floor((MathF.Atan2(place.Z, place.X) + MathF.PI) / (MathF.PI / 4)) % 2 == 0)
                balloon.Put(place.X, place.Y, place.Z, other);
        foreach (var (x, z) in new[] { (-1, -1), (1, -1), (-1, 1), (1, 1) })
            balloon.Fill(x, 3, z, x, 7, z, Cut.Box(Stuff.DarkWood, 1, 0, 1, 3, 4, 3));
        balloon.Fill(-1, 1, -1, 1, 2, 1, Stuff.Wood);
        balloon.Clear(0, 2, 0, 0, 2, 0);
        return balloon;
    }
}
