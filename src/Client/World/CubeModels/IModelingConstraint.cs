namespace Pavuro.Client.World;

/// <summary>Says where the builder may change the cubes of a model.</summary>
public interface IModelingConstraint
{
    bool CanAddCubeAt(IntVector cell);

    bool CanRemoveCubeAt(IntVector cell);

    bool CanEditCubeAt(IntVector cell);
}
