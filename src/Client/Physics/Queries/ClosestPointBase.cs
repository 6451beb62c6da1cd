namespace Pavuro.Client.Physics;

/// <summary>The shape of an object that can take explosion damage, which depends on the distance to the nearest point.</summary>
public abstract class ClosestPointBase : Component
{
    /// <summary>Gets the point of the shape that is nearest to a world position.</summary>
    public abstract Vector3 GetClosestPoint(Vector3 from);
}

/// <summary>An upright shape that matches a capsule collider.</summary>
public sealed class ClosestPointCapsule : ClosestPointBase
{
    /// <summary>Null for the collider on the same scene object.</summary>
    public CapsuleCollider? Capsule { get; set; }

    public override Vector3 GetClosestPoint(Vector3 from)
    {
        var capsule = Capsule.OrNull() ?? Get<CapsuleCollider>()
            ?? throw new InvalidOperationException($"{Object.Name} has no CapsuleCollider");
        Vector3 position = capsule.Transform.Position, scale = capsule.Transform.Scale;
        float middle = position.Y + capsule.Center.Y * scale.Y, half = MathF.Max(0, (capsule.Height * 0.5f - capsule.Radius) * scale.Y);
        var nearest = position with { Y = Math.Clamp(from.Y, middle - half, middle + half) };
        return nearest + Vectors.Normalize(from - nearest) * (capsule.Radius * scale.Y);
    }
}

/// <summary>A spherical shape.</summary>
public sealed class ClosestPointSphere : ClosestPointBase
{
    /// <summary>Offset from the scene object to the center, before scaling.</summary>
    public Vector3 Offset { get; set; }

    public float Radius { get; set; } = 1;

    public override Vector3 GetClosestPoint(Vector3 from)
    {
        Vector3 position = Transform.Position, scale = Transform.Scale;
        return position + Offset * scale + Vectors.Normalize(from - position) * (Radius * scale.X);
    }
}
