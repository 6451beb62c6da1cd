namespace Pavuro.Cubes;

/// <summary>
/// The cube, face and edge under a builder's pointer. Drags change <see cref="Cube"/>, which is a copy of the model's cube.
/// </summary>
public sealed class CubePickingInfo
{
    public CubePickingInfo() { }

    /// <summary>Copies a pick, sharing the cube.</summary>
    public CubePickingInfo(CubePickingInfo other)
    {
        Cube = other.Cube;
        PickedFace = other.PickedFace;
        PickedEdge = other.PickedEdge;
        PickedEdgeIndex0 = other.PickedEdgeIndex0;
        PickedEdgeIndex1 = other.PickedEdgeIndex1;
        Normal = other.Normal;
        Point = other.Point;
        ILocalPos = other.ILocalPos;
    }

    public Cube? Cube { get; set; }

    public Face PickedFace { get; set; }

    public Edge PickedEdge { get; set; }

    /// <summary>Whether the edge's first end is selected.</summary>
    public bool PickedEdgeIndex0 { get; set; }

    /// <summary>Whether the edge's second end is selected.</summary>
    public bool PickedEdgeIndex1 { get; set; }

    /// <summary>In world space, like <see cref="Point"/>.</summary>
    public Vector3 Normal { get; set; }

    public Vector3 Point { get; set; }

    /// <summary>The cell of the cube in the model.</summary>
    public IntVector ILocalPos { get; set; }
}
