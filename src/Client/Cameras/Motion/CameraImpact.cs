namespace Pavuro.Client.Cameras;

/// <summary>A blow that a camera has taken.</summary>
public sealed class CameraImpact(Vector3 impactDirection, Curve impactCurve, float forceMultiplier, bool inCameraSpace)
{
    public Vector3 ImpactDirection { get; } = impactDirection;

    public Curve ImpactCurve { get; } = impactCurve;

    public float ForceMultiplier { get; } = forceMultiplier;

    public bool InCameraSpace { get; } = inCameraSpace;

    /// <summary>Seconds since the blow.</summary>
    public float Time { get; set; }
}
