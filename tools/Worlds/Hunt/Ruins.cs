/*
 * Builds decorative models cell by cell; each method fills a new CubeModelBuilder and returns it
 * for the caller to place. The methods share no state and can be called in any order. Within a
 * method the order counts, since later writes replace earlier ones in the same cell.
 */
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>The other ruins of the island.</summary>
static class Ruins
{
    /// <summary>
    /// Sets both the tower's height and the flights passed to Stairs.Build, so that stairs and
    /// upper floor change together.
    /// </summary>
    const int Flights = 4;

    /// <summary>Height of the upper floor.</summary>
    public const int TowerHeight = Flights * Stairs.Rise;

    /// <summary>A watchtower without a roof, but with intact stairs.</summary>
    public static CubeModelBuilder Tower()
    {
        var tower = new CubeModelBuilder();
        const float Radius = 5.4f;
        for (int y = 0; y <= TowerHeight + 1; y++)
            for (int x = -6; x <= 6; x++)
                for (int z = -6; z <= 6; z++)
                {
                    // Walls fill the ring from 4.2 to 5.4: (5, 2) at 5.39 is in, (4, 1) at 4.12
                    // stays hollow. Row TowerHeight - 1 ignores the inner limit and becomes the
                    // upper floor.
                    float away = MathF.Sqrt(x * x + z * z);
                    // The upper rows have crumbled here and there.
                    if (away > Radius || away < Radius - 1.2f && y != TowerHeight - 1 || y >= TowerHeight && Noise.Hash(x, y, z) % 3 == 0)
                        continue;
                    tower.Put(x, y, z, Noise.Hash(x, y, z) % 5 == 0 ? MaterialIds.Moss : MaterialIds.GreyBricks);
                }
        tower.Fill(-1, 0, -1, 1, TowerHeight - 1, 1, MaterialIds.GreyBricks);
        Stairs.Build(tower, Flights, MaterialIds.Wood, MaterialIds.DarkWood);
        // Cut last, so that the doorway goes through the finished west wall.
        tower.Clear(-6, 0, -1, -4, 2, 1);
        return tower;
    }

    public static CubeModelBuilder Arch()
    {
        var arch = new CubeModelBuilder();
        foreach (int side in new[] { -4, 4 })
            arch.Fill(side, 0, 0, side, 4, 0, MaterialIds.Sandstone);
        // Ends at x = 2, short of the right pillar at 4, so the arch looks broken.
        arch.Fill(-4, 5, 0, 2, 5, 0, MaterialIds.Sandstone);
        arch[-3, 4, 0] = CubeShapes.Underside(MaterialIds.Sandstone);
        arch.Put(-4, 6, 0, MaterialIds.Moss);
        arch.Round(MaterialIds.Sandstone);
        return arch;
    }

    /// <summary>
    /// The capital is in row height, above the base in row 0, so the column takes height + 1 rows.
    /// </summary>
    public static CubeModelBuilder Column(int height)
    {
        var column = new CubeModelBuilder();
        column.Fill(-1, 0, -1, 1, 0, 1, MaterialIds.Sandstone);
        for (int y = 1; y < height; y++)
            column[0, y, 0] = CubeShapes.Taper(MaterialIds.Sandstone, 4, 4);
        column.Fill(-1, height, -1, 1, height, 1, CubeShapes.Box(MaterialIds.Sandstone, 0, 0, 0, 4, 2, 4));
        return column;
    }

    /// <summary>A round platform with four pillars.</summary>
    public static CubeModelBuilder Shrine()
    {
        var shrine = new CubeModelBuilder();
        // The limit 18 just includes (3, 3), where the pillars stand; the limit 4 makes the amber
        // center 3 by 3.
        for (int x = -4; x <= 4; x++)
            for (int z = -4; z <= 4; z++)
                if (x * x + z * z <= 18)
                    shrine.Put(x, 0, z, x * x + z * z < 4 ? MaterialIds.Amber : MaterialIds.Cobble);
        foreach (var (x, z) in new[] { (-3, -3), (3, -3), (-3, 3), (3, 3) })
            shrine.Fill(x, 1, z, x, 4, z, MaterialIds.Sandstone);
        return shrine;
    }

    /// <summary>A golden head, at most seven cubes high, because players carry it.</summary>
    public static CubeModelBuilder Head()
    {
        var head = new CubeModelBuilder();
        head.Fill(-2, 0, -1, 2, 5, 2, MaterialIds.Yellow);
        head.Fill(-1, 0, -2, 1, 1, -2, MaterialIds.Amber);
        foreach (int side in new[] { -1, 1 })
        {
            head.Put(side, 3, -2, MaterialIds.Blue);
            head.Put(3 * side, 3, 0, MaterialIds.Amber);
        }
        head.Fill(-1, 6, 0, 1, 6, 1, MaterialIds.Red);
        return head;
    }

    /// <summary>The place for the golden head.</summary>
    public static CubeModelBuilder Altar()
    {
        var altar = new CubeModelBuilder();
        altar.Fill(-4, 0, -4, 4, 0, 4, CubeShapes.Box(MaterialIds.Amber, 0, 0, 0, 4, 1, 4));
        // The pillars replace the corners of the slab, which is only a quarter of a cube high.
        foreach (var (x, z) in new[] { (-4, -4), (4, -4), (-4, 4), (4, 4) })
            altar.Fill(x, 0, z, x, 3, z, MaterialIds.Yellow);
        return altar;
    }
}
