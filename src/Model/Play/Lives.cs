namespace Pavuro.Model;

/// <summary>Rules for dying and respawning. All times are in seconds.</summary>
public static class Lives
{
    /// <summary>From death until a player can respawn.</summary>
    public const float RespawnDuration = 4;

    /// <summary>Countdown before a time attack run starts.</summary>
    public const int RunCountdown = 3;

    /// <summary>Additional time before the countdown, for players who return from the flag.</summary>
    public const int WayBack = 1;

    /// <summary>During this time after a hit, the attacker is credited with the death, whatever its final cause.</summary>
    public const float Blame = 4;

    /// <summary>
    /// In meters. If ground covers a spawn point, players start on top of it. If that is farther up, they start inside.
    /// </summary>
    public const int MaxLift = 60;
}
