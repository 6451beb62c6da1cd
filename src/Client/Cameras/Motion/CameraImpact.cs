namespace Pavuro.Client.Cameras;

/// <summary>An impact on a camera. It doesn't move the view.</summary>
public sealed record CameraImpact(Vector3 ImpactDirection, Curve ImpactCurve, float ForceMultiplier, bool InCameraSpace)
{
    /// <summary>Seconds since the impact.</summary>
    public float Time { get; set; }
}
