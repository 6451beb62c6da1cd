/*
 * Checks each stock body part against the cell range and minimum cube count that its kind allows.
 */
namespace Pavuro.Model.Tests;

public class StockBodyTest
{
    [Fact]
    public void StockBody_AllParts_FitIntoAllowedCells()
    {
        foreach (var part in ObjectKinds.Of(BlueprintType.Body).Parts)
        {
            var (min, max, fewest) = part.Cubes!;
            var cubes = StockBody.CubesOf(part.Name);
            Assert.True(cubes.Count >= fewest, part.Name);
            foreach (var (cell, cube) in cubes)
            {
                Assert.True(cube.HasValidCorners, $"{part.Name} {cell}");
                // Both limits are inclusive, and the message names the part and cell that failed.
                Assert.True(cell.X >= min.X && cell.Y >= min.Y && cell.Z >= min.Z && cell.X <= max.X && cell.Y <= max.Y && cell.Z <= max.Z,
                    $"{part.Name} {cell}");
            }
        }
    }
}
