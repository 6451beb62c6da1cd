using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Worlds;

/// <summary>
/// A slope of cracked clay above the stream: the only ground on the island that explosions can break. Deeper layers are harder.
/// </summary>
static class Quarry
{
    public const float Radius = 18;

    public static readonly Vector2 Place = new(52, 4);

    public static void Open(CubeModelBuilder terrain)
    {
        foreach (var (cell, cube) in terrain.Cells.ToArray())
        {
            var place = new Vector2(cell.X, cell.Z) * Land.CubeSize;
            if (Vector2.Distance(place, Place) + 6 * Noise.At(place, 9, 20) < Radius)
                terrain[cell.X, cell.Y, cell.Z] =
                    new(cube.Corners, new CubeCell(IsCovered(cell) ? MaterialIds.HardClay : MaterialIds.Clay).Materials);
        }

        bool IsCovered(IntVector cell)
        {
            for (int x = -1; x <= 1; x++)
                for (int z = -1; z <= 1; z++)
                    if (terrain[cell.X + x, cell.Y + 1, cell.Z + z].IsEmpty)
                        return false;
            return true;
        }
    }
}
