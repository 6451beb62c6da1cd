/*
 * Wraps a cube model so that TerrainConflicts can later rebuild the state before an event. Reads
 * go straight through, while the writing methods call Keep first, which saves the cell and returns
 * the model to write to.
 */
namespace Pavuro.Cubes;

/// <summary>Passes all changes on to a cube model, and keeps what the cells held before.</summary>
sealed class CubeModelRecord(ICubeModel model) : ICubeModel
{
    public Dictionary<IntVector, CubeCell> Before { get; } = [];

    public Vector3 Scale => model.Scale;

    public CubeCell this[IntVector position] => model[position];

    public bool ContainsCube(IntVector position) => model.ContainsCube(position);

    public CubeBase? GetCubeBase(IntVector position) => model.GetCubeBase(position);

    public void AddCube(IntVector position, CubeBase cube) => Keep(position).AddCube(position, cube);

    public void RemoveCube(IntVector position) => Keep(position).RemoveCube(position);

    public void AddCubeNetworkUpdate(IntVector position, CubeCell cube) => Keep(position).AddCubeNetworkUpdate(position, cube);

    public void RemoveCubeNetworkUpdate(IntVector position) => Keep(position).RemoveCubeNetworkUpdate(position);

    ICubeModel Keep(IntVector position)
    {
        // TryAdd ignores later writes to the same cell: if it goes from A to B to empty, A stays.
        Before.TryAdd(position, model[position]);
        return model;
    }
}
