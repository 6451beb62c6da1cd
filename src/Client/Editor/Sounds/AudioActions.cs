namespace Pavuro.Client.Editor;

/// <summary>What builders do to cubes, as far as it is heard.</summary>
public enum AudioActions
{
    CubeAdded = 0,
    CubeRemoved = 1,
    FaceMoved = 2,
    EdgeMoved = 3,
    VertexMoved = 4,
    CubePainted = 5,
}
