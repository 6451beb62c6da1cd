namespace Pavuro.Client.Physics;

/// <summary>What an avatar's motor needs to know of the world beyond its solid things.</summary>
public sealed record MotorSurroundings
{
    public WaterPlaneManager? Water { get; init; }

    public MoveableController? Movers { get; init; }

    /// <summary>How large the player's role is.</summary>
    public Func<float> RoleSize { get; init; } = () => 1;

    public static MotorSurroundings OfSession() => new()
    {
        Water = QBGameControllerBase.WaterPlaneManager,
        Movers = QBGameControllerBase.WOCM?.MoveableController,
    };
}
