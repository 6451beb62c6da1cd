namespace Pavuro.Client.Physics;

/// <summary>Something upright with the shape of a capsule collider.</summary>
public sealed class ClosestPointCapsule : ClosestPointBase
{
    /// <summary>None for the one on its own scene object.</summary>
    public CapsuleCollider? Capsule { get; set; }

    public override Vector3 GetClosestPoint(Vector3 from)
    {
        var capsule = Capsule.OrNone() ?? Get<CapsuleCollider>() ?? throw new InvalidOperationException($"{Object.Name} has no capsule.");
        Vector3 position = capsule.Transform.Position, scale = capsule.Transform.Scale;
        float middle = position.Y + capsule.Center.Y * scale.Y, half = MathF.Max(0, (capsule.Height * 0.5f - capsule.Radius) * scale.Y);
        var nearest = position with { Y = Math.Clamp(from.Y, middle - half, middle + half) };
        return nearest + Vectors.Normalize(from - nearest) * (capsule.Radius * scale.Y);
    }
}
