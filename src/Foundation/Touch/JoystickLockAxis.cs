namespace Pavuro.Foundation;

/// <summary>Finds out whether a finger means to move along one axis only.</summary>
public sealed class JoystickLockAxis
{
    // Cosine of the angle to an axis within which a movement counts as along it: about 37 degrees.
    const float MinDotForSupress = 0.8f;

    // Near the rim the finger turns around the middle: there it is free.
    const float MovementRangeFactor = 0.9f;

    readonly SmoothTouchAxis smoothTouchAxis = new(3);
    Vector2 prevPos;

    public void Reset(Vector2 start)
    {
        smoothTouchAxis.Reset();
        prevPos = start;
    }

    /// <param name="position">Of the knob.</param>
    /// <param name="distance">From the stick's middle, 1 being its rim.</param>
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
