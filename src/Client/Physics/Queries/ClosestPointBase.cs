namespace Pavuro.Client.Physics;

/// <summary>Knows the shape of something that blasts can reach: they hurt by the distance to its nearest point.</summary>
public abstract class ClosestPointBase : Component
{
    /// <summary>The point of the shape that lies nearest to a place in the world.</summary>
    public abstract Vector3 GetClosestPoint(Vector3 from);
}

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
