/*
 * Builds obstacles as cube models. Each call fills a new builder and returns it, so no two callers
 * share one. Fill includes both ends of its ranges.
 */
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>Objects to take cover behind.</summary>
static class Cover
{
    /// <summary>A piece of an old wall, lower where it has crumbled.</summary>
    public static CubeModelBuilder Wall()
    {
        var wall = new CubeModelBuilder();
        // Height in cells of each column from x -3 to 3. A height of 3 fills y 0 to 2.
        int[] heights = [1, 2, 3, 3, 2, 3, 1];
        for (int x = 0; x < heights.Length; x++)
            wall.Fill(x - 3, 0, 0, x - 3, heights[x] - 1, 0, x % 3 == 1 ? MaterialIds.Cobble : MaterialIds.GreyBricks);
        wall.Round(MaterialIds.GreyBricks, MaterialIds.Cobble);
        return wall;
    }

    public static CubeModelBuilder Crates()
    {
        var crates = new CubeModelBuilder();
        crates.Fill(-1, 0, 0, 0, 1, 1, MaterialIds.Wood);
        crates.Put(1, 0, 0, MaterialIds.DarkWood);
        // Rests on the block of eight crates, whose upper layer is y 1.
        crates.Put(0, 2, 1, MaterialIds.DarkWood);
        return crates;
    }

    /// <summary>An eroded rock pillar.</summary>
    public static CubeModelBuilder Needle()
    {
        var needle = new CubeModelBuilder();
        // The centers circle the axis while y rises. Being one cell apart, the balls overlap even
        // at the narrow places.
        for (int y = 0; y < 9; y++)
            needle.Ball(0.3f * MathF.Sin(y), y, 0.3f * MathF.Cos(y), y is 3 or 4 or 7 ? 1.6f : 2.3f,
                y % 3 == 0 ? MaterialIds.Earth : MaterialIds.Clay, 0.9f);
        needle.Round(MaterialIds.Clay, MaterialIds.Earth);
        return needle;
    }
}
