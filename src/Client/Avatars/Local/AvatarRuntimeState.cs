namespace Pavuro.Client.Avatars;

/// <summary>The state of the local player's avatar.</summary>
public enum AvatarRuntimeState : byte
{
    /// <summary>The player is in the lobby.</summary>
    Hidden = 0,
    Playing = 1,
    Dead = 4,
    TimeAttackFlagDebriefing = 7,

    /// <summary>Waits for the next round.</summary>
    Wait = 8,
    Ghost = 9,

    /// <summary>Dead, but the player can still revive it.</summary>
    Revive = 10,

    /// <summary>Shown at the position where it will be revived.</summary>
    ReviveWait = 11,
}
