using Pavuro.Client.Cameras;

namespace Pavuro.Client.Goals;

/// <summary>
/// An arrow above the target of the carried item. It first flies there from the carrier. If the target is too far away to be visible, the
/// arrow stays in that direction. Its size increases with the distance.
/// </summary>
public sealed class ObjectiveArrow : Component
{
    /// <summary>Distance from the camera's far plane.</summary>
    const float Margin = 100;

    Vector3 startPos, initialScale;
    Transform goal = null!, carried = null!;
    float animationTimer;

    public float AnimationSpeed { get; set; } = 1;

    public Vector3 ArrowOffset { get; set; }

    public required Curve BobbleCurve { get; set; }

    public required Curve AnimationSpawnCurve { get; set; }

    /// <summary>Duration of the flight to the target in seconds.</summary>
    public float AnimationLerpTime { get; set; } = 2;

    /// <summary>Size increase per unit of distance.</summary>
    public float DistanceScale { get; set; } = 0.015f;

    public void Initialize(Vector3 startPos, Transform goal, Transform carried)
    {
        (this.startPos, this.goal, this.carried, initialScale) = (startPos, goal, carried, Transform.LocalScale);
        Place();
    }

    protected override void Update()
    {
        animationTimer += Time.Delta;
        Place();
    }

    void Place()
    {
        if (goal.Object.IsDoomed || carried.Object.IsDoomed)
            return;
        var way = goal.Position - carried.Position;
        float distance = Math.Min(way.Length(), MainCameraManager.Instance.MainCamera.Far - Margin);
        var place = carried.Position + Vectors.Normalize(way) * distance;
        if (animationTimer <= AnimationLerpTime)
        {
            float part = AnimationSpawnCurve.Evaluate(animationTimer / AnimationLerpTime);
            (place, distance) = (Vector3.Lerp(startPos, goal.Position, part), part * distance);
        }
        float bobbing = BobbleCurve.Evaluate(animationTimer * AnimationSpeed % 1) * Math.Max(DistanceScale * distance, 1);
        Transform.Position = place + ArrowOffset + new Vector3(0, bobbing, 0);
        Transform.LocalScale = initialScale * (1 + DistanceScale * distance);
    }
}
