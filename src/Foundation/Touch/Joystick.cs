namespace Pavuro.Foundation;

/// <summary>
/// The stick for walking. Its knob stays within an ellipse. A swipe along one axis keeps to that axis, so that nobody walks askew by a
/// trembling thumb.
/// </summary>
public sealed class Joystick : KnobJoystick
{
    [Flags]
    public enum SupressAxisFlag
    {
        None = 0,

        /// <summary>Only the horizontal output stays.</summary>
        Horizontal = 1,

        /// <summary>Only the vertical output stays.</summary>
        Vertical = 2,
    }

    readonly JoystickLockAxis joystickLockAxis = new();
    UIElipsoidHelper elipsoidHelper = new(1, 1);
    SupressAxisFlag supressAxis;

    /// <summary>Output over the knob's distance from the middle, both from 0 to 1.</summary>
    public Curve DeltaMovementModifier { get; set; } = Curve.Linear((0, 0), (1, 1));

    public bool UseSupressAxis { get; set; } = true;

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        joystickLockAxis.Reset(e.Position);
    }

    // Counts for the next movement of the finger.
    protected override void Update()
    {
        if (!IsDragged || !UseSupressAxis)
            return;
        var position = Transform.Position;
        supressAxis = joystickLockAxis.UpdateLockToAxis(new(position.X, position.Y),
            elipsoidHelper.NormalizedDistance(position - startPos));
    }

    protected override void UpdateVirtualAxes(Vector3 position)
    {
        var range = MovementRange;
        if (!elipsoidHelper.IsIdentical(range.X, range.Y))
            elipsoidHelper = new(range.X, range.Y);

        var clamped = elipsoidHelper.Clamp(position - startPos);
        Transform.Position = startPos + clamped;
        var output = Vectors.Normalize(clamped) * DeltaMovementModifier.Evaluate(elipsoidHelper.NormalizedDistance(clamped));
        horizontal.Value = supressAxis.HasFlag(SupressAxisFlag.Vertical) ? 0 : output.X;
        vertical.Value = supressAxis.HasFlag(SupressAxisFlag.Horizontal) ? 0 : output.Y;
        supressAxis = SupressAxisFlag.None;
    }
}

/// <summary>An ellipse on the screen around a middle point.</summary>
/// <param name="width">Half of its extent to the sides.</param>
/// <param name="height">Half of its extent up and down.</param>
public sealed class UIElipsoidHelper(float width, float height)
{
    readonly Vector3 extents = new(width, height, 1);

    public bool IsIdentical(float width, float height) =>
        MathF.Abs(width - extents.X) < 1e-4f && MathF.Abs(height - extents.Y) < 1e-4f;

    /// <summary>Brings a point outside back to the rim, along the line to the middle as the ellipse sees it.</summary>
    public Vector3 Clamp(Vector3 delta) => Vectors.ClampLength(delta / extents, 1) * extents;

    /// <summary>0 in the middle, 1 on the rim.</summary>
    public float NormalizedDistance(Vector3 delta) => (delta / extents).Length();
}
