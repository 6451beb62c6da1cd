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
            elipsoidHelper.NormalizedDistance((position - startPos).AsVector2()));
    }

    protected override void UpdateVirtualAxes(Vector3 position)
    {
        var range = MovementRange;
        if (!elipsoidHelper.IsIdentical(range.X, range.Y))
            elipsoidHelper = new(range.X, range.Y);

        var clamped = elipsoidHelper.Clamp((position - startPos).AsVector2());
        Transform.Position = startPos + clamped.AsVector3();
        var output = Vectors.Normalize(clamped.AsVector3()) * DeltaMovementModifier.Evaluate(elipsoidHelper.NormalizedDistance(clamped));
        horizontal.Value = supressAxis.HasFlag(SupressAxisFlag.Vertical) ? 0 : output.X;
        vertical.Value = supressAxis.HasFlag(SupressAxisFlag.Horizontal) ? 0 : output.Y;
        supressAxis = SupressAxisFlag.None;
    }
}

/// <summary>An upright ellipse about the origin, for what shall stay within an oval of the screen.</summary>
/// <param name="width">From the middle to the side.</param>
/// <param name="height">From the middle to the top.</param>
public sealed class UIElipsoidHelper(float width, float height)
{
    readonly Vector2 radius = new(width, height);

    public bool IsIdentical(float width, float height) => Numbers.AreClose(radius.X, width) && Numbers.AreClose(radius.Y, height);

    /// <summary>The point itself, or where the way to it leaves the ellipse.</summary>
    public Vector2 Clamp(Vector2 point) => point / MathF.Max(1, NormalizedDistance(point));

    /// <summary>How far out a point lies: 1 on the ellipse.</summary>
    public float NormalizedDistance(Vector2 point) => (point / radius).Length();
}
