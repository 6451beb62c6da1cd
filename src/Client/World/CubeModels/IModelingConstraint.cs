namespace Pavuro.Client.World;

/// <summary>Says where the builder may change the cubes of a model.</summary>
public interface IModelingConstraint
{
    bool CanAddCubeAt(IntVector cell);

    bool CanRemoveCubeAt(IntVector cell);

    bool CanEditCubeAt(IntVector cell);
}

/// <summary>A model stays within fixed corners and keeps some cubes.</summary>
public sealed class ModelingBoxCountConstraint(QBCubeModelBase cubeModel, IntVector minCorner, IntVector maxCorner, int minCubesCount) : IModelingConstraint
{
    public IntVector MinCorner => minCorner;

    public IntVector MaxCorner => maxCorner;

    public bool CanAddCubeAt(IntVector cell) =>
        Vector3.GreaterThanOrEqualAll(cell.ToVector3(), minCorner.ToVector3()) && Vector3.LessThanOrEqualAll(cell.ToVector3(), maxCorner.ToVector3());

    public bool CanRemoveCubeAt(IntVector cell)
    {
        if (cubeModel.CubeCount > minCubesCount)
            return true;
        Log.Info($"Constraint violited! min: {minCubesCount} current {cubeModel.CubeCount}");
        return false;
    }

    public bool CanEditCubeAt(IntVector cell) => true;
}

/// <summary>A model may grow in any direction, as long as all of it fits into a box of that many cells.</summary>
public sealed class ModelingDynamicBoxConstraint : IModelingConstraint
{
    readonly QBCubeModelBase cubeModel;
    readonly Vector3 size;

    public ModelingDynamicBoxConstraint(QBCubeModelBase cubeModel, IntVector size)
    {
        (this.cubeModel, Size, this.size) = (cubeModel, size, size.ToVector3());
        cubeModel.Changed += OnCubeModelChanged;
        Center = FindCenter();
    }

    /// <summary>The box has another middle.</summary>
    public event EventHandler? BoxChanged;

    public IntVector Size { get; }

    /// <summary>In the world.</summary>
    public Vector3 Center { get; private set; }

    public bool CanAddCubeAt(IntVector cell)
    {
        var place = cell.ToVector3();
        if (Vector3.GreaterThanAny(Vector3.Abs(place), size - Vector3.One))
            return false;
        var bounds = cubeModel.GetBounds();
        var around = new Bounds(place, Vector3.One);
        if (cubeModel.ContainsCubes)
            around.Encapsulate(bounds);
        return Vector3.LessThanOrEqualAll(around.Size, size + new Vector3(0.01f));
    }

    public bool CanRemoveCubeAt(IntVector cell) => true;

    public bool CanEditCubeAt(IntVector cell) => true;

    /// <summary>The model isn't being edited any more.</summary>
    public void DetachFromCubeModel() => cubeModel.Changed -= OnCubeModelChanged;

    void OnCubeModelChanged(CubeModelChangedEventArgs change)
    {
        var center = FindCenter();
        if (center == Center)
            return;
        Center = center;
        BoxChanged?.Invoke(this, EventArgs.Empty);
    }

    /// <summary>Halfway between cells, as a box with an even number of them lies.</summary>
    Vector3 FindCenter()
    {
        var center = cubeModel.GetBounds().Center;
        var reach = (size - Vector3.One) / 2;
        return cubeModel.Transform.ToWorld(Vector3.Clamp(new(Snap(center.X), Snap(center.Y), Snap(center.Z)), -reach, reach));

        static float Snap(float value) => value == MathF.Floor(value) ? value : MathF.Ceiling(value) - 0.5f;
    }
}
