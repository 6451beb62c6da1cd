namespace Pavuro.Client.Physics;

/// <summary>Makes short ways of a finger finer than long ones.</summary>
public sealed class InputMovementPrecisionModifier : Component
{
    const float smallestInput = 0.05f, longestShare = 0.25f;

    float maxMagnitude = 1;

    /// <summary>What becomes of a way, both as shares of the longest.</summary>
    public Curve InputMovementModificationCurve { get; set; } = Curve.Linear((0, 0), (1, 1));

    public Vector3 GetPrecisionInput(Vector3 input)
    {
        float length = input.Length();
        if (length < smallestInput)
            return input;
        float share = MathF.Min(1, length / maxMagnitude);
        return input * (InputMovementModificationCurve.Evaluate(share) / share);
    }

    /// <summary>The longest way is a quarter of the screen.</summary>
    public void SetReferenceResolution(Vector2 referenceResolution)
    {
        ResolutionManager.OnReferenceResolution -= SetReferenceResolution;
        maxMagnitude = referenceResolution.Length() * longestShare;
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
