using Pavuro.Cubes;

namespace Pavuro.Client.World;

/// <summary>Decides which cubes of a model a builder can change.</summary>
public interface IModelingConstraint
{
    bool CanAddCubeAt(IntVector cell);

    bool CanRemoveCubeAt(IntVector cell);

    bool CanEditCubeAt(IntVector cell);
}

/// <summary>Keeps a model within fixed corners.</summary>
public class ModelingBoxConstraint : IModelingConstraint
{
    public ModelingBoxConstraint(IntVector minCorner, IntVector maxCorner) => ChangeBox(minCorner, maxCorner);

    /// <summary>Raised when the box moves or changes its size.</summary>
    public event EventHandler<ConstraintBoxChangedEventArgs>? BoxChanged;

    /// <summary>The lowest cell in the box.</summary>
    public IntVector MinCorner { get; private set; }

    /// <summary>The highest cell in the box.</summary>
    public IntVector MaxCorner { get; private set; }

    /// <summary>The center: in model space, or in world space for a box that moves.</summary>
    public Vector3 Center
    {
        get;
        protected set
        {
            if (field == value)
                return;
            field = value;
            OnBoxChanged();
        }
    }

    public void ChangeBox(IntVector minCorner, IntVector maxCorner)
    {
        if ((minCorner, maxCorner) == (MinCorner, MaxCorner))
            return;
        (MinCorner, MaxCorner) = (minCorner, maxCorner);
        var center = (minCorner.ToVector3() + maxCorner.ToVector3()) / 2;
        if (center == Center)
            OnBoxChanged();
        else
            Center = center;
    }

    public virtual bool CanAddCubeAt(IntVector cell) =>
        Vector3.GreaterThanOrEqualAll(cell.ToVector3(), MinCorner.ToVector3())
            && Vector3.LessThanOrEqualAll(cell.ToVector3(), MaxCorner.ToVector3());

    public virtual bool CanRemoveCubeAt(IntVector cell) => true;

    public virtual bool CanEditCubeAt(IntVector cell) => true;

    void OnBoxChanged() => BoxChanged?.Invoke(this, new(Center, MinCorner, MaxCorner));
}

public sealed class ConstraintBoxChangedEventArgs(Vector3 center, IntVector minCorner, IntVector maxCorner) : EventArgs
{
    public Vector3 Center { get; } = center;

    public IntVector MinCorner { get; } = minCorner;

    public IntVector MaxCorner { get; } = maxCorner;
}

/// <summary>Keeps a model within fixed corners and above a minimum number of cubes.</summary>
public sealed class ModelingBoxCountConstraint(QBCubeModelBase cubeModel, IntVector minCorner, IntVector maxCorner, int minCubesCount)
    : ModelingBoxConstraint(minCorner, maxCorner)
{
    public override bool CanRemoveCubeAt(IntVector cell)
    {
        if (cubeModel.CubeCount > minCubesCount)
            return true;
        Log.Info($"Constraint violited! min: {minCubesCount} current {cubeModel.CubeCount}");
        return false;
    }
}

/// <summary>Lets a model grow in any direction, as long as all of it fits into a box of the given size in cells.</summary>
public sealed class ModelingDynamicBoxConstraint : ModelingBoxConstraint
{
    readonly QBCubeModelBase cubeModel;
    readonly Vector3 size;

    public ModelingDynamicBoxConstraint(QBCubeModelBase cubeModel,
        IntVector size) : base(new(-size.X / 2, -size.Y / 2, -size.Z / 2), new(size.X / 2, size.Y / 2, size.Z / 2))
    {
        (this.cubeModel, Size, this.size) = (cubeModel, size, size.ToVector3());
        cubeModel.Changed += OnCubeModelChanged;
        Center = CalcConstraintBoxCenter();
    }

    public IntVector Size { get; }

    public override bool CanAddCubeAt(IntVector cell)
    {
        var place = cell.ToVector3();
        if (Vector3.GreaterThanAny(Vector3.Abs(place), size - Vector3.One))
            return false;
        var around = new Bounds(place, Vector3.One);
        if (cubeModel.ContainsCubes)
            around.Encapsulate(cubeModel.GetBounds());
        SharedCollisionFunctions.GetVoxelBounds(out var lowest, out var highest, around);
        return Vector3.LessThanOrEqualAll((highest - lowest + IntVector.One).ToVector3(), size);
    }

    /// <summary>Call this when the model is no longer being edited.</summary>
    public void DetachFromCubeModel() => cubeModel.Changed -= OnCubeModelChanged;

    void OnCubeModelChanged(CubeModelChangedEventArgs change) => Center = CalcConstraintBoxCenter();

    /// <summary>The center is halfway between cells, because the box has an even number of them.</summary>
    Vector3 CalcConstraintBoxCenter()
    {
        var center = cubeModel.GetBounds().Center;
        var reach = (size - Vector3.One) / 2;
        return cubeModel.Transform.ToWorld(Vector3.Clamp(new(Snap(center.X), Snap(center.Y), Snap(center.Z)), -reach, reach));

        static float Snap(float value) => value == MathF.Floor(value) ? value : MathF.Ceiling(value) - 0.5f;
    }
}
