using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.Themes;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>What an avatar's motor needs to know of the world beyond its solid things.</summary>
public sealed record MotorSurroundings
{
    public WaterPlaneManager? Water { get; init; }

    public Movers? Movers { get; init; }

    /// <summary>How large the player's role is.</summary>
    public Func<float> RoleSize { get; init; } = () => 1;

    /// <summary>What the player's role does: whoever dies or comes back takes a deep breath.</summary>
    public SpawnRoleVariable<SpawnRoleModeType>? RoleMode { get; init; }

    /// <summary>What makes the player faster and lets him jump higher.</summary>
    public BoostController? Boosts { get; init; }

    /// <summary>Makes a crater where the body hits the terrain hard, here and for the others.</summary>
    public Action<ExplosionEvent>? BreakGround { get; init; }

    public static MotorSurroundings OfSession() => new()
    {
        Water = QBGameControllerBase.WaterPlaneManager,
        Movers = QBGameControllerBase.GameOrNone?.Movers,
        Boosts = QBGameControllerBase.LocalPlayerOrNone?.BoostController,
        RoleSize = () => QBGameControllerBase.LocalPlayerOrNone?.SpawnRoleDataMediator.Size.Value ?? 1,
        RoleMode = QBGameControllerBase.LocalPlayerOrNone?.SpawnRoleDataMediator.SpawnRoleMode,
        BreakGround = explosion => QBGameControllerBase.GameOrNone?.World.RuntimeEventManager?.SendRuntimeEvent(explosion),
    };
}
