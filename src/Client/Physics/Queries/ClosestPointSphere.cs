namespace Pavuro.Client.Physics;

/// <summary>Something round.</summary>
public sealed class ClosestPointSphere : ClosestPointBase
{
    /// <summary>From the scene object to the middle, before its scale.</summary>
    public Vector3 Offset { get; set; }

    public float Radius { get; set; } = 1;

    public override Vector3 GetClosestPoint(Vector3 from)
    {
        Vector3 position = Transform.Position, scale = Transform.Scale;
        return position + Offset * scale + Vectors.Normalize(from - position) * (Radius * scale.X);
    }
}
