namespace Pavuro.Cubes;

/// <summary>What a modelling tool did.</summary>
public enum EditCubeChange
{
    None,
    VertexMoved,
    EdgeMoved,
    FaceMoved,
    CubeUnindented,
    CubeAdded,
    CubePainted,
    CubeDeleted,
}
