using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>Objects to take cover behind.</summary>
static class Cover
{
    /// <summary>A piece of an old wall, lower where it has crumbled.</summary>
    public static CubeSculpture Wall()
    {
        var wall = new CubeSculpture();
        int[] heights = [1, 2, 3, 3, 2, 3, 1];
        for (int x = 0; x < heights.Length; x++)
            wall.Fill(x - 3, 0, 0, x - 3, heights[x] - 1, 0, x % 3 == 1 ? Stuff.Cobble : Stuff.GreyBricks);
        wall.Round(Stuff.GreyBricks, Stuff.Cobble);
        return wall;
    }

    public static CubeSculpture Crates()
    {
        var crates = new CubeSculpture();
        crates.Fill(-1, 0, 0, 0, 1, 1, Stuff.Wood);
        crates.Put(1, 0, 0, Stuff.DarkWood);
        crates.Put(0, 2, 1, Stuff.DarkWood);
        return crates;
    }

    /// <summary>An eroded rock pillar.</summary>
    public static CubeSculpture Needle()
    {
        var needle = new CubeSculpture();
        for (int y = 0; y < 9; y++)
            needle.Ball(0.3f * MathF.Sin(y), y, 0.3f * MathF.Cos(y), y is 3 or 4 or 7 ? 1.6f : 2.3f,
                y % 3 == 0 ? Stuff.Earth : Stuff.Clay, 0.9f);
        needle.Round(Stuff.Clay, Stuff.Earth);
        return needle;
    }
}
