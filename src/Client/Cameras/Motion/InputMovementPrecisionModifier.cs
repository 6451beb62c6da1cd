namespace Pavuro.Client.Cameras;

/// <summary>Makes slow finger movements more precise than fast ones.</summary>
public sealed class InputMovementPrecisionModifier : Component
{
    const float MinInput = 0.05f, MaxShare = 0.25f;

    /// <summary>Duration in seconds for which the distances below are measured, independent of the frame rate.</summary>
    const float MeasuredTime = 1 / 30f;

    float maxMagnitude = 1;

    /// <summary>Maps the distance of the input to that of the output, both as fractions of the maximum.</summary>
    public Curve InputMovementModificationCurve { get; set; } = Curve.Linear((0, 0), (1, 1));

    public Vector3 GetPrecisionInput(Vector3 input)
    {
        float length = input.Length();
        if (length < MinInput)
            return input;
        float share = MathF.Min(1, length / maxMagnitude * MeasuredTime / MathF.Max(Time.RealDelta, 0.001f));
        return input * (InputMovementModificationCurve.Evaluate(share) / share);
    }

    /// <summary>Sets the maximum distance to a quarter of the screen diagonal.</summary>
    public void SetReferenceResolution(Vector2 referenceResolution)
    {
        ResolutionManager.OnReferenceResolution -= SetReferenceResolution;
        maxMagnitude = referenceResolution.Length() * MaxShare;
    }

    protected override void Start()
    {
        if (ResolutionManager.Initialized)
            SetReferenceResolution(ResolutionManager.ReferenceResolution);
        else
            ResolutionManager.OnReferenceResolution += SetReferenceResolution;
    }

    protected override void OnDestroy() => ResolutionManager.OnReferenceResolution -= SetReferenceResolution;
}
