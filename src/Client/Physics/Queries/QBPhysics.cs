namespace Pavuro.Client.Physics;

/// <summary>What holds for everything that falls.</summary>
public static class QBPhysics
{
    const float Earth = 30;

    /// <summary>Downwards, in metres per second squared. The gravity cube of a world changes it.</summary>
    public static float Gravity
    {
        get => SessionState.Get<Kept>().Gravity;
        set => SessionState.Get<Kept>().Gravity = value;
    }

    public static void Reset() => Gravity = Earth;

    /// <summary>The speed with which to leave the ground to get that high.</summary>
    public static float CalculateJumpVerticalSpeed(float targetJumpHeight) => MathF.Sqrt(2 * targetJumpHeight * Gravity);

    /// <summary>The height that a speed reaches.</summary>
    public static float CalculateJumpForceFromVerticalVelocity(float verticalVelocity) =>
        verticalVelocity * verticalVelocity * 0.5f / Gravity;

    sealed class Kept
    {
        public float Gravity = Earth;
    }
}
