namespace Pavuro.Engine;

/// <summary>A capsule along its object's y axis. The height includes both caps, and is at least the diameter.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius
    {
        get;
        set
        {
            field = value;
            ShapeChanged();
        }
    } = 0.5f;

    public float Height
    {
        get;
        set
        {
            field = value;
            ShapeChanged();
        }
    } = 2;

    private protected override Solid Shape()
    {
        var size = SphereCollider.AxisLengths(Transform.LocalToWorld);
        float radius = Radius * MathF.Max(size.X, size.Z);
        float halfLine = MathF.Max(0, Height * size.Y * 0.5f - radius);
        return Solid.Capsule(Transform.ToWorld(Center), Transform.Up * halfLine, radius);
    }
}
