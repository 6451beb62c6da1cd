using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>A half-timbered house with a room under its roof. The door is in front, under the gable.</summary>
/// <param name="Width">Cells from the center to the side walls.</param>
/// <param name="Depth">Cells from the center to the front and the back.</param>
/// <param name="Paint">Color of door, shutters and carpet.</param>
sealed record House(int Width, int Depth, int Height, byte Wall, byte Roof, byte Paint, byte Flowers)
{
    /// <summary>Thickness of the floor, which is below the cells of height 0.</summary>
    public const float FloorHeight = 0.25f;

    const int DoorHeight = 3;

    /// <summary>Center of the round window over the door, relative to the center of the floor.</summary>
    public Vector3 GableWindow => new(0, Height + 1.5f, -Depth);

    public CubeModelBuilder Build()
    {
        var house = new CubeModelBuilder();
        house.Fill(-Width, -1, -Depth, Width, -1, Depth, CubeShapes.Box(MaterialIds.Wood, 0, 3, 0, 4, 4, 4));
        house.Fill(-1, -1, -1, 1, -1, Depth - 3, CubeShapes.Box(Paint, 0, 3, 0, 4, 4, 4));
        var (front, left, back, right) = (house.From(0, 0, -Depth), house.From(-Width, 0, 0, 1), house.From(0, 0, Depth, 2),
            house.From(Width, 0, 0, 3));
        BuildWall(front, Width);
        BuildWall(back, Width);
        BuildWall(left, Depth);
        BuildWall(right, Depth);
        BuildGables(house);
        BuildRoof(house);
        BuildDoor(front);
        BuildWindow(back, -1);
        BuildWindow(left, Depth > 4 ? -3 : -1);
        BuildWindow(right, Depth > 4 ? -3 : -1);
        if (Depth > 4)
        {
            BuildWindow(left, 2);
            BuildWindow(right, 2);
        }
        Furnish(house);
        return house;
    }

    void BuildWall(CubeModelBuilder wall, int half)
    {
        wall.Fill(-half, 0, 0, half, 0, 0, MaterialIds.Cobble);
        wall.Fill(-half, 1, 0, half, Height - 2, 0, Wall);
        wall.Fill(-half, Height - 1, 0, half, Height - 1, 0, MaterialIds.DarkWood);
        wall.Fill(-half, 1, 0, -half, Height - 1, 0, MaterialIds.DarkWood);
        wall.Fill(half, 1, 0, half, Height - 1, 0, MaterialIds.DarkWood);
    }

    void BuildGables(CubeModelBuilder house)
    {
        foreach (int z in new[] { -Depth, Depth })
            for (int x = -Width; x <= Width; x++)
                house.Fill(x, Height, z, x, Height + Width - Math.Abs(x) - 1, z, x == 0 ? MaterialIds.DarkWood : Wall);
        // A round window under the ridge.
        house.Put(0, Height + 1, -Depth, MaterialIds.Yellow);
    }

    /// <summary>Two slopes that extend one cell beyond the walls, and a ridge where they meet.</summary>
    void BuildRoof(CubeModelBuilder house)
    {
        foreach (int turn in new[] { 1, 3 })
        {
            var slope = house.From(0, Height - 1, 0, turn);
            for (int i = 0; i <= Width; i++)
                for (int x = -Depth - 1; x <= Depth + 1; x++)
                {
                    int z = i - Width - 1;
                    slope[x, i, z] = CubeShapes.Slope(Roof);
                    if (slope[x, i - 1, z].IsEmpty)
                        slope[x, i - 1, z] = CubeShapes.Underside(Roof);
                }
        }
        int ridge = Height + Width;
        house.Fill(0, ridge - 1, -Depth - 1, 0, ridge - 1, Depth + 1, Roof);
        house.Fill(0, ridge, -Depth - 1, 0, ridge, Depth + 1, CubeShapes.Of(MaterialIds.DarkWood,
            (x, y, z) => (y == 0 ? 4 * x : 1 + 2 * x, 2 * y, 4 * z)));
        house.Fill(Width - 1, Height, Depth - 2, Width - 1, ridge + 1, Depth - 2, MaterialIds.Bricks);
        house[Width - 1, ridge + 2, Depth - 2] = CubeShapes.Taper(MaterialIds.Cobble, 4, 2, 2);
    }

    void BuildDoor(CubeModelBuilder front)
    {
        front.Clear(0, 0, 0, 0, DoorHeight - 1, 0);
        front.Fill(-1, 0, 0, -1, DoorHeight - 1, 0, CubeShapes.Box(MaterialIds.DarkWood, 0, 0, 0, 2, 4, 4));
        front.Fill(1, 0, 0, 1, DoorHeight - 1, 0, CubeShapes.Box(MaterialIds.DarkWood, 2, 0, 0, 4, 4, 4));
        front.Fill(-1, -1, -1, 1, -1, -1, CubeShapes.Of(MaterialIds.Cobble, (x, y, z) => (4 * x, 3 + y * z, 4 * z)));
        // The door is open against the wall, under a small roof.
        front.Fill(2, 0, -1, 2, DoorHeight - 1, -1, CubeShapes.Box(Paint, 0, 0, 3, 4, 4, 4));
        front.Fill(-1, DoorHeight, -1, 1, DoorHeight, -1, CubeShapes.Slope(Roof, 1, 4));
    }

    /// <summary>Two cells wide from the given one, with a bar in the middle, shutters and flowers.</summary>
    void BuildWindow(CubeModelBuilder wall, int x)
    {
        wall.Fill(x, 1, 0, x, 2, 0, CubeShapes.Box(MaterialIds.DarkWood, 3, 0, 1, 4, 4, 2));
        wall.Fill(x + 1, 1, 0, x + 1, 2, 0, CubeShapes.Box(MaterialIds.DarkWood, 0, 0, 1, 1, 4, 2));
        wall.Fill(x - 1, 1, -1, x - 1, 2, -1, CubeShapes.Box(Paint, 1, 0, 3, 4, 4, 4));
        wall.Fill(x + 2, 1, -1, x + 2, 2, -1, CubeShapes.Box(Paint, 0, 0, 3, 3, 4, 4));
        wall.Fill(x, 0, -1, x + 1, 0, -1, CubeShapes.Box(MaterialIds.DarkWood, 0, 2, 2, 4, 4, 4));
        wall.Fill(x, 1, -1, x + 1, 1, -1, CubeShapes.Box(Flowers, 0, 0, 2, 4, 1, 4));
    }

    void Furnish(CubeModelBuilder house)
    {
        int back = Depth - 1, side = Width - 1;
        house.Fill(-side, 0, back - 2, -side + 1, 0, back, CubeShapes.Box(Paint, 0, 0, 0, 4, 3, 4));
        house.Fill(-side, 0, back, -side + 1, 0, back, CubeShapes.Box(MaterialIds.Cream, 0, 0, 0, 4, 4, 4));
        house[side, 0, -1] = CubeShapes.Taper(MaterialIds.DarkWood, 2, 4);
        house[side, 0, -2] = CubeShapes.Taper(MaterialIds.Wood, 2, 3, 2);
        house.Fill(side, 0, back - 1, side, Height - 1, back - 1, MaterialIds.Bricks);
        for (int z = -Depth + 2; z < Depth; z += 3)
            house.Fill(-Width + 1, Height - 1, z, Width - 1, Height - 1, z, CubeShapes.Box(MaterialIds.DarkWood, 0, 1, 1, 4, 3, 3));
    }
}
