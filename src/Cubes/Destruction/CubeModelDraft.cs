namespace Pavuro.Cubes;

/// <summary>What would become of a cube model: all changes stay in here.</summary>
/// <param name="changes">Cells that are other than in the model from the start.</param>
sealed class CubeModelDraft(ICubeModel model, IReadOnlyDictionary<IntVector, CubeCell> changes) : ICubeModel
{
    readonly Dictionary<IntVector, CubeCell> changes = new(changes);

    public Vector3 Scale => model.Scale;

    public IReadOnlyCollection<IntVector> ChangedCells => changes.Keys;

    public CubeCell this[IntVector position] => changes.TryGetValue(position, out var cube) ? cube : model[position];

    public bool ContainsCube(IntVector position) => !this[position].IsEmpty;

    public CubeBase? GetCubeBase(IntVector position) => ContainsCube(position) ? new Cube(this[position]) : null;

    public void AddCube(IntVector position, CubeBase cube) => changes[position] = cube.ToCell();

    public void RemoveCube(IntVector position) => changes[position] = default;

    public void AddCubeNetworkUpdate(IntVector position, CubeCell cube) => changes[position] = cube;

    public void RemoveCubeNetworkUpdate(IntVector position) => changes[position] = default;
}
