namespace Pavuro.Foundation;

/// <summary>
/// The joystick for walking. Its knob stays within an ellipse. A swipe along one axis is locked to that axis, so that small deviations of
/// the thumb don't change the direction.
/// </summary>
public sealed class Joystick : KnobJoystick
{
    [Flags]
    public enum SupressAxisFlag
    {
        None = 0,

        /// <summary>Keeps only the horizontal output.</summary>
        Horizontal = 1,

        /// <summary>Keeps only the vertical output.</summary>
        Vertical = 2,
    }

    readonly JoystickLockAxis joystickLockAxis = new();
    UIElipsoidHelper elipsoidHelper = new(1, 1);
    SupressAxisFlag supressAxis;

    /// <summary>The output by the knob's distance from the center. Both are from 0 to 1.</summary>
    public Curve DeltaMovementModifier { get; set; } = Curve.Linear((0, 0), (1, 1));

    public bool UseSupressAxis { get; set; } = true;

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        joystickLockAxis.Reset(e.Position);
    }

    // Applies to the finger's next movement.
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

/// <summary>An axis-aligned ellipse around the origin, which limits positions on the screen.</summary>
/// <param name="width">The horizontal radius.</param>
/// <param name="height">The vertical radius.</param>
public sealed class UIElipsoidHelper(float width, float height)
{
    readonly Vector2 radius = new(width, height);

    public bool IsIdentical(float width, float height) => Numbers.AreClose(radius.X, width) && Numbers.AreClose(radius.Y, height);

    /// <summary>Returns the point itself, or the point where the line to it leaves the ellipse.</summary>
    public Vector2 Clamp(Vector2 point) => point / MathF.Max(1, NormalizedDistance(point));

    /// <summary>The relative distance of a point from the center: 1 is on the ellipse.</summary>
    public float NormalizedDistance(Vector2 point) => (point / radius).Length();
}
