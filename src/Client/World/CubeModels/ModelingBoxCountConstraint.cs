/*
 * Adding is limited to cells inside the box, corners included, while removing depends only on the
 * model's cube count at the time of the call.
 */
namespace Pavuro.Client.World;

/// <summary>A model stays within fixed corners and keeps some cubes.</summary>
public sealed class ModelingBoxCountConstraint(QBCubeModelBase cubeModel, IntVector minCorner, IntVector maxCorner, int minCubesCount) : IModelingConstraint
{
    public bool CanAddCubeAt(IntVector cell) =>
        Vector3.GreaterThanOrEqualAll(cell.ToVector3(), minCorner.ToVector3()) && Vector3.LessThanOrEqualAll(cell.ToVector3(), maxCorner.ToVector3());

    public bool CanRemoveCubeAt(IntVector cell)
    {
        // With a minimum of 5, a model of 6 cubes may lose one, but at 5 removal is refused.
        if (cubeModel.CubeCount > minCubesCount)
            return true;
        Log.Info($"Constraint violited! min: {minCubesCount} current {cubeModel.CubeCount}");
        return false;
    }

    public bool CanEditCubeAt(IntVector cell) => true;
}
