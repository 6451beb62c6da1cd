using Pavuro.Content;
using Pavuro.Cubes;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Cubes;

/// <summary>The cube models of a world as one of its builders has them.</summary>
abstract class EditableCubeWorld : LoneCubeWorld
{
    /// <summary>Edits as a tool does: an object that shares its prototype gets its own first.</summary>
    public RuntimePrototypeCubeModel Edit(int worldObject)
    {
        var model = FindCubeModel(worldObject)!;
        if (model.PrototypeCubeModel.IsShared)
            Inventory.RequestWoMakeUniquePrototype(worldObject);
        return model.PrototypeCubeModel;
    }

    public Dictionary<IntVector, CubeCell> CubesOf(int worldObject) => AllCubes.Of(FindCubeModel(worldObject)!.PrototypeCubeModel);
}
