using Pavuro.Client.GameModes;

namespace Pavuro.Client.Avatars;

/// <summary>
/// Commands of menus and game modes to the player's avatar. They are handled by the current avatar. Without one they have no effect.
/// </summary>
public sealed class AvatarCommandsPlayModeManager
{
    public event Action? OnKillSelf, OnSetRespawnWhenPossible, OnReadyScreenShot, OnEnterPlaymode, OnSetToSpawnPoint, OnRemoveFromGame,
        OnRespawn, OnSetToDeadMode, OnSpawnAsGhost;

    /// <summary>Raised with the index of a safe spot.</summary>
    public event Action<int>? OnMoveBodyToSafeSpot, OnSpawnAtSafeSpot;

    public event Action<WinningConditionType>? OnWinningConditionIntermediateDebriefing;

    /// <summary>Raised when the player can no longer be revived. Not used by avatars.</summary>
    public event Action? OnReviveTimeElapsed;

    /// <summary>The player wants to restart.</summary>
    public void KillSelf() => OnKillSelf?.Invoke();

    /// <summary>Makes the next respawn lead back into the game instead of creating a ghost.</summary>
    public void SetRespawnWhenPossible() => OnSetRespawnWhenPossible?.Invoke();

    /// <summary>Prepares the avatar for a screenshot.</summary>
    public void ReadyScreenShot() => OnReadyScreenShot?.Invoke();

    public void EnterPlayingState() => OnEnterPlaymode?.Invoke();

    public void SetToSpawnPoint() => OnSetToSpawnPoint?.Invoke();

    /// <summary>Starts a decision between rounds.</summary>
    public void SetIntermediateDebriefing(WinningConditionType type) => OnWinningConditionIntermediateDebriefing?.Invoke(type);

    /// <summary>Returns the player to the lobby.</summary>
    public void RemoveFromGame() => OnRemoveFromGame?.Invoke();

    public void Respawn() => OnRespawn?.Invoke();

    /// <summary>The player declines to be revived.</summary>
    public void SetToDeadMode() => OnSetToDeadMode?.Invoke();

    public void SpawnAsGhost() => OnSpawnAsGhost?.Invoke();

    /// <summary>Shows the avatar at the position where it will be revived.</summary>
    public void MoveBodyToSafeSpot(int index) => OnMoveBodyToSafeSpot?.Invoke(index);

    public void SpawnAtSafeSpot(int index) => OnSpawnAtSafeSpot?.Invoke(index);

    public void ReviveTimeElapsed() => OnReviveTimeElapsed?.Invoke();
}
