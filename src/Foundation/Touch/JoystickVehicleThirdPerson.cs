namespace Pavuro.Foundation;

/// <summary>The joystick for driving. The axes are independent, and the knob stays within a rectangle.</summary>
public sealed class JoystickVehicleThirdPerson : KnobJoystick
{
    /// <summary>The output by the knob's distance from the center. Both are from 0 to 1.</summary>
    public Curve DeltaMovementModifierX { get; set; } = Curve.Linear((0, 0), (1, 1));

    public Curve DeltaMovementModifierY { get; set; } = Curve.Linear((0, 0), (1, 1));

    protected override void UpdateVirtualAxes(Vector3 position)
    {
        var range = new Vector3(MovementRange, 0);
        var clamped = Vector3.Clamp(position - startPos, -range, range);
        Transform.Position = startPos + clamped;
        horizontal.Value = MathF.CopySign(DeltaMovementModifierX.Evaluate(MathF.Abs(clamped.X) / range.X), clamped.X);
        vertical.Value = MathF.CopySign(DeltaMovementModifierY.Evaluate(MathF.Abs(clamped.Y) / range.Y), clamped.Y);
    }
}
