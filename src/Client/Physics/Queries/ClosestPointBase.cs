namespace Pavuro.Client.Physics;

/// <summary>Knows the shape of something that blasts can reach: they hurt by the distance to its nearest point.</summary>
public abstract class ClosestPointBase : Component
{
    /// <summary>The point of the shape that lies nearest to a place in the world.</summary>
    public abstract Vector3 GetClosestPoint(Vector3 from);
}
