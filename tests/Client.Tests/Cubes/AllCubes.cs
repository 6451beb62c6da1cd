using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

static class AllCubes
{
    /// <summary>The cubes of a model by their cells, to compare models with.</summary>
    public static Dictionary<IntVector, CubeCell> Of(RuntimePrototypeCubeModel model)
    {
        var cubes = new Dictionary<IntVector, CubeCell>();
        foreach (var chunk in model.Chunks.Values)
            foreach (var (x, y, z) in chunk.Cells)
                cubes.Add(chunk.FirstCell + new IntVector(x, y, z), chunk.Cells[x, y, z]);
        return cubes;
    }
}
