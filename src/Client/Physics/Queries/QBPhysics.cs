namespace Pavuro.Client.Physics;

/// <summary>Gravity and the formulas that depend on it.</summary>
public static class QBPhysics
{
    const float Earth = 30;

    /// <summary>Downward acceleration in meters per second squared. A world's gravity cube can change it.</summary>
    public static float Gravity
    {
        get => SessionState.Get<PerSession>().Gravity;
        set => SessionState.Get<PerSession>().Gravity = value;
    }

    public static void Reset() => Gravity = Earth;

    /// <summary>Computes the initial speed for a jump of the given height.</summary>
    public static float CalculateJumpVerticalSpeed(float targetJumpHeight) => MathF.Sqrt(2 * targetJumpHeight * Gravity);

    /// <summary>Computes the height that an initial speed reaches.</summary>
    public static float CalculateJumpForceFromVerticalVelocity(float verticalVelocity) =>
        verticalVelocity * verticalVelocity * 0.5f / Gravity;

    sealed class PerSession
    {
        public float Gravity = Earth;
    }
}
