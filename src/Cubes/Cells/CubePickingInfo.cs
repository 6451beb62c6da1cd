namespace Pavuro.Cubes;

/// <summary>What a builder has under the pointer. Drags change <see cref="Cube"/>, a copy of the model's.</summary>
public sealed class CubePickingInfo
{
    public CubePickingInfo() { }

    /// <summary>The same pick; both share the cube.</summary>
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

    /// <summary>Whether the edge's first end is held.</summary>
    public bool PickedEdgeIndex0 { get; set; }

    /// <summary>Whether the edge's second end is held.</summary>
    public bool PickedEdgeIndex1 { get; set; }

    /// <summary>In the world, as <see cref="Point"/>.</summary>
    public Vector3 Normal { get; set; }

    public Vector3 Point { get; set; }

    /// <summary>The cell.</summary>
    public IntVector ILocalPos { get; set; }
}
