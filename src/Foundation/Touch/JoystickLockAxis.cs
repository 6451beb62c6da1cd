namespace Pavuro.Foundation;

/// <summary>Detects whether a finger moves along one axis only.</summary>
public sealed class JoystickLockAxis
{
    /// <summary>Cosine of the maximum angle to an axis, about 37 degrees.</summary>
    const float MinDotForSupress = 0.8f;

    // The finger circles around the center near the rim, so the axis isn't locked there.
    const float MovementRangeFactor = 0.9f;

    readonly SmoothTouchAxis smoothTouchAxis = new(3);
    Vector2 prevPos;

    public void Reset(Vector2 start)
    {
        smoothTouchAxis.Reset();
        prevPos = start;
    }

    /// <param name="position">The position of the knob.</param>
    /// <param name="distance">The distance from the joystick's center; 1 is its rim.</param>
    public Joystick.SupressAxisFlag UpdateLockToAxis(Vector2 position, float distance)
    {
        var movement = smoothTouchAxis.UpdateSmoothVelocity(new(prevPos - position, 0));
        prevPos = position;
        return SetLockToAxis(movement, distance);
    }

    public static Joystick.SupressAxisFlag SetLockToAxis(Vector3 movement, float distance)
    {
        if (distance > MovementRangeFactor)
            return Joystick.SupressAxisFlag.None;
        var direction = Vectors.Normalize(movement);
        return MathF.Abs(direction.X) > MinDotForSupress ? Joystick.SupressAxisFlag.Horizontal
            : MathF.Abs(direction.Y) > MinDotForSupress ? Joystick.SupressAxisFlag.Vertical
            : Joystick.SupressAxisFlag.None;
    }
}
