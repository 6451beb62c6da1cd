using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>The other ruins of the island.</summary>
static class Ruins
{
    const int Flights = 4;

    /// <summary>Height of the upper floor.</summary>
    public const int TowerHeight = Flights * Stairs.Rise;

    /// <summary>A watchtower without a roof, but with intact stairs.</summary>
    public static CubeSculpture Tower()
    {
        var tower = new CubeSculpture();
        const float Radius = 5.4f;
        for (int y = 0; y <= TowerHeight + 1; y++)
            for (int x = -6; x <= 6; x++)
                for (int z = -6; z <= 6; z++)
                {
                    float away = MathF.Sqrt(x * x + z * z);
                    // The upper rows have crumbled here and there.
                    if (away > Radius || away < Radius - 1.2f && y != TowerHeight - 1 || y >= TowerHeight && Noise.Hash(x, y, z) % 3 == 0)
                        continue;
                    tower.Put(x, y, z, Noise.Hash(x, y, z) % 5 == 0 ? Stuff.Moss : Stuff.GreyBricks);
                }
        tower.Fill(-1, 0, -1, 1, TowerHeight - 1, 1, Stuff.GreyBricks);
        Stairs.Build(tower, Flights, Stuff.Wood, Stuff.DarkWood);
        tower.Clear(-6, 0, -1, -4, 2, 1);
        return tower;
    }

    public static CubeSculpture Arch()
    {
        var arch = new CubeSculpture();
        foreach (int side in new[] { -4, 4 })
            arch.Fill(side, 0, 0, side, 4, 0, Stuff.Sandstone);
        arch.Fill(-4, 5, 0, 2, 5, 0, Stuff.Sandstone);
        arch[-3, 4, 0] = Cut.Underside(Stuff.Sandstone);
        arch.Put(-4, 6, 0, Stuff.Moss);
        arch.Round(Stuff.Sandstone);
        return arch;
    }

    public static CubeSculpture Column(int height)
    {
        var column = new CubeSculpture();
        column.Fill(-1, 0, -1, 1, 0, 1, Stuff.Sandstone);
        for (int y = 1; y < height; y++)
            column[0, y, 0] = Cut.Taper(Stuff.Sandstone, 4, 4);
        column.Fill(-1, height, -1, 1, height, 1, Cut.Box(Stuff.Sandstone, 0, 0, 0, 4, 2, 4));
        return column;
    }

    /// <summary>A round platform with four pillars.</summary>
    public static CubeSculpture Shrine()
    {
        var shrine = new CubeSculpture();
        for (int x = -4; x <= 4; x++)
            for (int z = -4; z <= 4; z++)
                if (x * x + z * z <= 18)
                    shrine.Put(x, 0, z, x * x + z * z < 4 ? Stuff.Amber : Stuff.Cobble);
        foreach (var (x, z) in new[] { (-3, -3), (3, -3), (-3, 3), (3, 3) })
            shrine.Fill(x, 1, z, x, 4, z, Stuff.Sandstone);
        return shrine;
    }

    /// <summary>A golden head, at most seven cubes high, because players carry it.</summary>
    public static CubeSculpture Head()
    {
        var head = new CubeSculpture();
        head.Fill(-2, 0, -1, 2, 5, 2, Stuff.Yellow);
        head.Fill(-1, 0, -2, 1, 1, -2, Stuff.Amber);
        foreach (int side in new[] { -1, 1 })
        {
            head.Put(side, 3, -2, Stuff.Blue);
            head.Put(3 * side, 3, 0, Stuff.Amber);
        }
        head.Fill(-1, 6, 0, 1, 6, 1, Stuff.Red);
        return head;
    }

    /// <summary>The place for the golden head.</summary>
    public static CubeSculpture Altar()
    {
        var altar = new CubeSculpture();
        altar.Fill(-4, 0, -4, 4, 0, 4, Cut.Box(Stuff.Amber, 0, 0, 0, 4, 1, 4));
        foreach (var (x, z) in new[] { (-4, -4), (4, -4), (-4, 4), (4, 4) })
            altar.Fill(x, 0, z, x, 3, z, Stuff.Yellow);
        return altar;
    }
}
