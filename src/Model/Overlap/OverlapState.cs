namespace Pavuro.Model;

/// <summary>How a cube lies in a sphere: inside, on its rim, or on a corner of the rim.</summary>
public enum OverlapState
{
    OnEdgeLeftUp = 0,
    OnEdgeRightUp = 1,
    OnEdgeRightDown = 2,
    OnEdgeLeftDown = 3,
    Within = 4,
    OnEdge = 5,
    None = 6,
}
