/*
 * Builds a random but repeatable tunnel for camera tests and answers whether a camera's near plane
 * touches rock. The constructor carves the tunnel into a grid along a walk of 100 cells, then adds
 * the remaining rock as cubes to the place. PlaceAt follows that walk, and IsFree asks the same
 * grid, which therefore has to match the cubes.
 */
using System.Numerics;
using Pavuro.Client.Tests.Physics;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cameras;

/// <summary>A winding tunnel through solid rock, between one and five cubes wide and two to five high.</summary>
sealed class Cave : IDisposable
{
    const int Size = 56, Margin = 6, Floor = 4, Height = 14;
    const float Speed = 8;

    readonly bool[,,] rock = new bool[Size, Height, Size];
    readonly List<Vector3> way = [];
    readonly CubePlace place = new();

    /// <summary>
    /// The same seed gives the same cave, so a failing case can be repeated.
    /// </summary>
    public Cave(int seed)
    {
        var random = new Random(seed);
        for (int x = 0; x < Size; x++)
            for (int y = 0; y < Height; y++)
                for (int z = 0; z < Size; z++)
                    rock[x, y, z] = true;
        var (at, heading) = (new IntVector(Size / 2, Floor, Size / 2), 0);
        while (way.Count < 100)
        {
            if (random.Next(4) == 0)
                heading = (heading + (random.Next(2) == 0 ? 1 : 3)) % 4;
            // Headings 0 to 3 are +X, +Z, -X and -Z, so adding 1 or 3 modulo 4 is a quarter turn
            // to either side.
            var next = new IntVector(at.X + (heading == 0 ? 1 : heading == 2 ? -1 : 0), at.Y,
                at.Z + (heading == 1 ? 1 : heading == 3 ? -1 : 0));
            if (next.X < Margin || next.Z < Margin || next.X >= Size - Margin || next.Z >= Size - Margin)
            {
                // At the margin it turns and tries again without adding a cell. The margin of 6
                // leaves rock outside even the widest part, which reaches two cubes sideways.
                heading = (heading + 1) % 4;
                continue;
            }
            at = next;
            int wide = random.Next(3), high = random.Next(2, 6);
            for (int x = at.X - wide; x <= at.X + wide; x++)
                for (int z = at.Z - wide; z <= at.Z + wide; z++)
                    for (int y = Floor; y < Floor + (x == at.X && z == at.Z ? Math.Max(2, high) : high); y++)
                        rock[x, y, z] = false;
            // Cubes are centered on whole numbers, so the ground is half a cube below the lowest
            // free cell, at 3.5.
            way.Add(new(at.X, Floor - 0.5f, at.Z));
        }
        var prototype = place.Prototype(1);
        for (int x = 0; x < Size; x++)
            for (int y = 0; y < Height; y++)
                for (int z = 0; z < Size; z++)
                    if (rock[x, y, z])
                        prototype.AddCube(new(x, y, z), new(new CubeCell(1)));
        place.Add(prototype);
    }

    /// <summary>Position of a runner's feet.</summary>
    public Vector3 PlaceAt(float time)
    {
        // Cells are one cube apart, so time 1.3 gives 10.4, four tenths of the way from cell 10 to
        // 11. The time must be at least zero and below 99 / 8, as the next cell is needed too.
        float along = time * Speed;
        int cell = (int)along;
        return Vector3.Lerp(way[cell], way[cell + 1], along - cell);
    }

    /// <summary>Whether there is only air between a camera and its near plane.</summary>
    public bool IsFree(Camera camera)
    {
        const int Points = 6;
        // Half the near plane's height: dividing by 360 instead of 180 halves the angle.
        float height = MathF.Tan(camera.FieldOfView * MathF.PI / 360) * camera.Near;
        for (int x = -Points; x <= Points; x++)
            for (int y = -Points; y <= Points; y++)
                for (float depth = 0; depth <= 1; depth += 0.25f)
                    if (IsRock(camera.Transform.ToWorld(
                        new Vector3(x * height * 16 / 9 / Points, y * height / Points, camera.Near) * depth)))
                        return false;
        return true;
    }

    bool IsRock(Vector3 point)
    {
        // Adding a half before rounding down finds the cube around a point: 3.4 belongs to cube 3,
        // 3.5 to cube 4. Points outside the grid count as air.
        var (x, y, z) = ((int)MathF.Floor(point.X + 0.5f), (int)MathF.Floor(point.Y + 0.5f), (int)MathF.Floor(point.Z + 0.5f));
        return x >= 0 && y >= 0 && z >= 0 && x < Size && y < Height && z < Size && rock[x, y, z];
    }

    public void Dispose() => place.Dispose();
}
