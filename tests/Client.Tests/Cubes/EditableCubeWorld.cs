using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>The cube models of a world, as seen by one of its builders.</summary>
abstract class EditableCubeWorld : OfflineCubeWorld
{
    /// <summary>Prepares an edit as the tools do: an object that shares its prototype gets its own first.</summary>
    public RuntimePrototypeCubeModel Edit(int worldObject)
    {
        var model = FindCubeModel(worldObject)!;
        if (model.PrototypeCubeModel.IsShared)
            Inventory.RequestWoMakeUniquePrototype(worldObject);
        return model.PrototypeCubeModel;
    }

    public Dictionary<IntVector, CubeCell> CubesOf(int worldObject) => AllCubes.Of(FindCubeModel(worldObject)!.PrototypeCubeModel);
}

static class AllCubes
{
    /// <summary>The cubes of a model by cell, for comparing models.</summary>
    public static Dictionary<IntVector, CubeCell> Of(RuntimePrototypeCubeModel model)
    {
        var cubes = new Dictionary<IntVector, CubeCell>();
        foreach (var chunk in model.Chunks.Values)
            foreach (var (x, y, z) in chunk.Cells)
                cubes.Add(chunk.FirstCell + new IntVector(x, y, z), chunk.Cells[x, y, z]);
        return cubes;
    }
}
