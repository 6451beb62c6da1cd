using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A box, turned and scaled with its object.</summary>
public sealed class BoxCollider : Collider
{
    public Vector3 Center { get; set; }

    public Vector3 Size { get; set; } = Vector3.One;

    public override Bounds Bounds => new Bounds(Center, Size).Transform(Transform.LocalToWorld);

    public override Vector3 ClosestPoint(Vector3 worldPoint)
    {
        var local = Transform.ToLocal(worldPoint);
        return Transform.ToWorld(new Bounds(Center, Size).ClosestPoint(local));
    }
}
