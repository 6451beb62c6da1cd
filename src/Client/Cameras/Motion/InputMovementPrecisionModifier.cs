namespace Pavuro.Client.Cameras;

/// <summary>Makes slow movements of a finger finer than quick ones.</summary>
public sealed class InputMovementPrecisionModifier : Component
{
    const float SmallestInput = 0.05f, LongestShare = 0.25f;

    /// <summary>Seconds to which the ways below belong, however long a frame takes.</summary>
    const float MeasuredTime = 1 / 30f;

    float maxMagnitude = 1;

    /// <summary>What becomes of a way, both as shares of the longest.</summary>
    public Curve InputMovementModificationCurve { get; set; } = Curve.Linear((0, 0), (1, 1));

    public Vector3 GetPrecisionInput(Vector3 input)
    {
        float length = input.Length();
        if (length < SmallestInput)
            return input;
        float share = MathF.Min(1, length / maxMagnitude * MeasuredTime / MathF.Max(Time.RealDelta, 0.001f));
        return input * (InputMovementModificationCurve.Evaluate(share) / share);
    }

    /// <summary>The longest way is a quarter of the screen.</summary>
    public void SetReferenceResolution(Vector2 referenceResolution)
    {
        ResolutionManager.OnReferenceResolution -= SetReferenceResolution;
        maxMagnitude = referenceResolution.Length() * LongestShare;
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
