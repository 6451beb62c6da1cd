using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A box that is rotated and scaled with its object.</summary>
public sealed class BoxCollider : Collider
{
    public Vector3 Size
    {
        get;
        set
        {
            field = value;
            ShapeChanged();
        }
    } = Vector3.One;

    private protected override Solid Shape() => Solid.Box(new(Center, Size), Transform.LocalToWorld);
}
