namespace Pavuro.Spare;

/// <summary>Rotates another object around the up axis of this one.</summary>
public sealed class RotateWorld : Component
{
    /// <summary>In degrees per second.</summary>
    public float RotateSpeed { get; set; } = 360;

    public SceneObject? RotateTarget { get; set; }

    protected override void Update() =>
        RotateTarget!.Transform.RotateAround(RotateTarget.Transform.Position, Transform.Up, RotateSpeed * Time.Delta);
}

/// <summary>Rotates an element by a curve, over the time since the scene was loaded.</summary>
public sealed class RotationAnimator : Component
{
    public Rect? RotateTarget { get; set; }

    /// <summary>In full rotations.</summary>
    public Curve RotateCurve { get; set; } = new(new CurveKey(0, 0, 1, 1), new CurveKey(1, 1, 1, 1)) { Loops = true };

    public float RotateSpeed { get; set; } = 1;

    protected override void Update() =>
        RotateTarget!.Transform.Rotation = Rotations.FromAngles(0, 0, -360 * RotateCurve.Evaluate(Time.SinceSceneLoaded * RotateSpeed));
}
