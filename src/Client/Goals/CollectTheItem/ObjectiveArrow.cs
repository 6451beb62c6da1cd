namespace Pavuro.Client.Goals;

/// <summary>Bobs over the place where the carried item is to be delivered.</summary>
public sealed class ObjectiveArrow : Component
{
    public float AnimationSpeed { get; set; } = 1;

    public Vector3 ArrowOffset { get; set; }

    public Curve BobbleCurve { get; set; } = null!;

    public Curve AnimationSpawnCurve { get; set; } = null!;

    /// <summary>Seconds.</summary>
    public float AnimationLerpTime { get; set; } = 2;

    /// <summary>Growth for each unit of distance.</summary>
    public float DistanceScale { get; set; } = 0.015f;
}
