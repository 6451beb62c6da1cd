namespace Pavuro.Client.Avatar;

/// <summary>What the player's own avatar does at present.</summary>
public enum AvatarRuntimeState : byte
{
    /// <summary>Its player is in the lobby.</summary>
    Hidden = 0,
    Playing = 1,
    Dead = 4,
    TimeAttackFlagDebriefing = 7,

    /// <summary>For the next round.</summary>
    Wait = 8,
    Ghost = 9,

    /// <summary>Dead, but its player may have it revived.</summary>
    Revive = 10,

    /// <summary>Stands where it will go on.</summary>
    ReviveWait = 11,
}
