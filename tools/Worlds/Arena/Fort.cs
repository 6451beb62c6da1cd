using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>
/// A fort with three gates in front, a door on each side, a wall to walk on, a tower for the flag, and a terrace on each side of it.
/// </summary>
static class Fort
{
    /// <summary>Cells from the center to the walls.</summary>
    public const int Width = 13, Depth = 12;

    /// <summary>Height of the flag.</summary>
    public const int TowerHeight = 5;

    /// <summary>Height of the terraces with the spawn points. From there players see the river and the other fort over the gates.</summary>
    public const int TerraceHeight = 5;

    /// <summary>Distance from the center to the side gates, which players see when they spawn.</summary>
    public const int GateAside = 7;

    /// <summary>Positions of the boards over the side gates: distance from the center of the fort, sideways offset and height.</summary>
    public const float BoardAway = Depth - 2.6f, BoardAside = (BoardFrom + BoardTo) / 2f, BoardHeight = Walk + 0.5f;

    const int Height = 6, Walk = 3, BoardFrom = 2, BoardTo = 10;

    public static CubeModelBuilder Build(byte paint)
    {
        var fort = new CubeModelBuilder();
        var (front, left, back, right) = (fort.From(0, 0, -Depth), fort.From(-Width, 0, 0, 1), fort.From(0, 0, Depth, 2),
            fort.From(Width, 0, 0, 3));
        BuildWall(front, Width, paint);
        BuildWall(back, Width, paint);
        BuildWall(left, Depth, paint);
        BuildWall(right, Depth, paint);

        // Behind the front wall there is a walkway, with stairs at both ends.
        front.Fill(-Width + 1, Walk - 1, 1, Width - 1, Walk - 1, 2, CubeShapes.Box(MaterialIds.Wood, 0, 2, 0, 4, 4, 4));
        foreach (int side in new[] { -1, 1 })
            for (int i = 0; i < Walk; i++)
            {
                front.Fill(side * (Width - 1), i, 3 + Walk - 1 - i, side * (Width - 2), i, 3 + Walk - 1 - i,
                    CubeShapes.Slope(MaterialIds.Wood, 4, 0));
                if (i > 0)
                    front.Fill(side * (Width - 1), 0, 3 + Walk - 1 - i, side * (Width - 2), i - 1, 3 + Walk - 1 - i, MaterialIds.DarkWood);
            }
        // Low enough to look over from the spawn points.
        front.Clear(2 - Width, Walk + 1, 0, Width - 2, Height, 0);
        front.Clear(-3, 0, 0, 3, 2, 0);
        front.Fill(-4, 3, 0, 4, 3, 0, MaterialIds.DarkWood);
        foreach (int aside in new[] { -GateAside, GateAside })
        {
            front.Clear(aside - 2, 0, 0, aside + 2, 2, 0);
            front.Fill(aside - 3, 3, 0, aside + 3, 3, 0, MaterialIds.DarkWood);
            // A board over the gate, readable from the spawn points.
            front.Fill(aside > 0 ? BoardFrom : -BoardTo, Walk, 2, aside > 0 ? BoardTo
                : -BoardFrom, Walk, 2, CubeShapes.Box(MaterialIds.Iron,
                0, 0, 3, 4, 4, 4));
            BuildTerrace(fort.From(aside, 0, 0), paint);
        }
        foreach (var side in new[] { left, right })
            side.Clear(3, 0, 0, 5, 2, 0);
        // Roofs in the team's color at the corners, visible from far away.
        foreach (var (x, z) in new[] { (-Width, -Depth), (Width, -Depth), (-Width, Depth), (Width, Depth) })
            BuildTurret(fort.From(x, 0, z), paint);

        // The tower in the middle, with a ramp towards the gate and one away from it.
        fort.Fill(-3, 0, -3, 3, TowerHeight - 1, 3, MaterialIds.GreyBricks);
        fort.Fill(-3, TowerHeight - 1, -3, 3, TowerHeight - 1, 3, CubeShapes.Cover(new(MaterialIds.GreyBricks), paint));
        foreach (int turn in new[] { 0, 2 })
        {
            var ramp = fort.From(0, 0, 0, turn);
            for (int i = 0; i < TowerHeight; i++)
            {
                ramp.Fill(1, TowerHeight - 1 - i, -4 - i, 3, TowerHeight - 1 - i, -4 - i, CubeShapes.Slope(MaterialIds.Cobble));
                if (i < TowerHeight - 1)
                    ramp.Fill(1, 0, -4 - i, 3, TowerHeight - 2 - i, -4 - i, MaterialIds.GreyBricks);
            }
            ramp.Fill(-3, TowerHeight, -3, 0, TowerHeight, -3, CubeShapes.Box(MaterialIds.GreyBricks, 0, 0, 0, 4, 3, 2));
        }
        return fort;
    }

    /// <summary>A banner in the team's color, high enough to be visible from everywhere. Its pole is in the cells 0.</summary>
    public static CubeModelBuilder Banner(byte paint, byte emblem)
    {
        const int Pole = 12, Length = 7, Cloth = 4;
        var banner = new CubeModelBuilder();
        banner.Fill(0, 0, 0, 0, Pole, 0, CubeShapes.Box(MaterialIds.DarkWood, 1, 0, 1, 3, 4, 3));
        banner[0, Pole + 1, 0] = CubeShapes.Taper(MaterialIds.Yellow, 4, 0);
        for (int z = 1; z <= Length; z++)
            for (int y = Pole - Cloth + 1; y <= Pole; y++)
                // A swallowtail end.
                if (z < Length || y is Pole or Pole - Cloth + 1)
                    banner[0, y, z] = CubeShapes.Box(z is 3 or 4 && y is Pole - 1 or Pole - 2 ? emblem : paint, 1, 0, 0, 3, 4, 4);
        return banner;
    }

    /// <summary>With a ramp towards the gate.</summary>
    static void BuildTerrace(CubeModelBuilder terrace, byte paint)
    {
        const int Half = 2, Length = 8, Top = TerraceHeight - 1;
        terrace.Fill(-Half, 0, 0, Half, Top - 1, Length, MaterialIds.GreyBricks);
        terrace.Fill(-Half, Top, 0, Half, Top, Length, CubeShapes.Cover(new(MaterialIds.GreyBricks), paint));
        for (int i = 0; i < TerraceHeight; i++)
        {
            terrace.Fill(-Half, Top - i, -1 - i, Half, Top - i, -1 - i, CubeShapes.Slope(MaterialIds.Cobble));
            if (i < Top)
                terrace.Fill(-Half, 0, -1 - i, Half, Top - 1 - i, -1 - i, MaterialIds.GreyBricks);
        }
    }

    static void BuildTurret(CubeModelBuilder corner, byte paint)
    {
        corner.Fill(-1, 0, -1, 1, Height + 1, 1, MaterialIds.GreyBricks);
        for (int i = 0; i < 4; i++)
        {
            int half = 2 - i / 2;
            corner.Fill(-half, Height + 2 + i, -half, half, Height + 2 + i, half, i == 3 ? CubeShapes.Box(paint, 0, 0, 0, 4, 2, 4)
                : new(paint));
        }
        corner[0, Height + 6, 0] = CubeShapes.Taper(MaterialIds.Yellow, 3, 0);
    }

    /// <summary>Battlements over a band in the team's color, with loopholes.</summary>
    static void BuildWall(CubeModelBuilder wall, int half, byte paint)
    {
        wall.Fill(-half, 0, 0, half, Height - 2, 0, MaterialIds.Bricks);
        wall.Fill(-half, Height - 2, 0, half, Height - 2, 0, paint);
        for (int x = -half; x <= half; x++)
        {
            if (x % 2 == 0)
                wall.Put(x, Height - 1, 0, MaterialIds.Bricks);
            if (x % 4 == 2)
                wall[x, Walk + 1, 0] = default;
        }
        foreach (int end in new[] { -half, half })
            wall.Fill(end, 0, 0, end, Height + 1, 0, MaterialIds.GreyBricks);
    }
}
