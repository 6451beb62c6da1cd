namespace Pavuro.Client.Cameras;

/// <summary>
/// A blow that a camera has taken. It tilts the view aside and leaves the point in its middle where it is, so that nobody loses his aim.
/// </summary>
/// <param name="impactDirection">Where it throws who is hit.</param>
/// <param name="impactCurve">Over seconds.</param>
/// <param name="forceMultiplier">Degrees.</param>
public sealed class CameraImpact(Vector3 impactDirection, Curve impactCurve, float forceMultiplier, bool inCameraSpace)
{
    /// <summary>What doesn't come from the side tilts it, too, by this part.</summary>
    const float LeastPart = 0.5f;

    /// <summary>Seconds since the blow.</summary>
    public float Time { get; private set; }

    /// <summary>Once a frame, when the view has its place.</summary>
    internal void Shake(ProtectedTransform view)
    {
        Time += Engine.Time.Delta;
        if (Time >= impactCurve.LastTime)
            return;
        float aside = (inCameraSpace ? impactDirection : Vector3.Transform(impactDirection, Quaternion.Conjugate(view.Rotation))).X;
        aside = MathF.CopySign(MathF.Max(MathF.Abs(aside), LeastPart), aside);
        view.Rotation *= Rotations.AngleAxis(-aside * forceMultiplier * impactCurve.Evaluate(Time), Vector3.UnitZ);
    }
}
