using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>The health of the player's avatar.</summary>
public sealed class GameMeterHealth : GameMeterBase
{
    float shown = -1;

    public required ProgressBar ProgressBar { get; set; }

    protected override bool IsWanted => Player is not null;

    static SpawnRoleDataMediator? Player => QBGameControllerBase.LocalPlayerOrNull?.SpawnRoleDataMediator;

    protected override void UpdateValue()
    {
        float health = Player!.Health.Value / Player.MaxHealth.Value;
        if (health == shown)
            return;
        ProgressBar.Progress = shown = health;
        ExecuteEffects();
    }
}

/// <summary>The shield, which protects the player's health. Hidden if there is none.</summary>
public sealed class GameMeterShield : GameMeterBase
{
    const float MaxShieldValue = 100;

    /// <summary>How fast the bar moves, relative to the remaining distance per second.</summary>
    const float Pace = 12;

    float shown;

    public required ProgressBar ProgressBar { get; set; }

    protected override bool IsWanted => Shield > 0 || shown > 0.01f;

    static float Shield => (QBGameControllerBase.LocalPlayerOrNull?.SpawnRoleDataMediator.Shield.Value ?? 0) / MaxShieldValue;

    protected override void UpdateValue() => ProgressBar.Progress = shown += (Shield - shown) * MathF.Min(1, Pace * Time.Delta);
}
