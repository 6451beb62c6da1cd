using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>The parts of the world that affect an avatar's motor, apart from collisions.</summary>
public sealed record MotorSurroundings
{
    public WaterPlaneManager? Water { get; init; }

    public Movers? Movers { get; init; }

    /// <summary>The size of the player's class.</summary>
    public Func<float> RoleSize { get; init; } = () => 1;

    /// <summary>The player's current mode. Each change refills the oxygen.</summary>
    public SpawnRoleVariable<SpawnRoleModeType>? RoleMode { get; init; }

    /// <summary>Boosters for speed and jump height.</summary>
    public BoostController? Boosts { get; init; }

    /// <summary>Damages the terrain after a hard impact, here and on other clients.</summary>
    public Action<ExplosionEvent>? BreakGround { get; init; }

    public static MotorSurroundings OfSession() => new()
    {
        Water = QBGameControllerBase.WaterPlaneManager,
        Movers = QBGameControllerBase.GameOrNull?.Movers,
        Boosts = QBGameControllerBase.LocalPlayerOrNull?.BoostController,
        RoleSize = () => QBGameControllerBase.LocalPlayerOrNull?.SpawnRoleDataMediator.Size.Value ?? 1,
        RoleMode = QBGameControllerBase.LocalPlayerOrNull?.SpawnRoleDataMediator.SpawnRoleMode,
        BreakGround = explosion => QBGameControllerBase.GameOrNull?.World.RuntimeEventManager?.SendRuntimeEvent(explosion),
    };
}
