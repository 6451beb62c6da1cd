using Pavuro.Client.GameModes;

namespace Pavuro.Client.Avatar;

/// <summary>
/// What menus and the course of the game want of the player's avatar. The one that he is now does it; without one a command is lost.
/// </summary>
public sealed class AvatarCommandsPlayModeManager
{
    public event Action? OnKillSelf, OnSetRespawnWhenPossible, OnReadyScreenShot, OnEnterPlaymode, OnSetToSpawnPoint, OnRemoveFromGame,
        OnRespawn, OnSetToDeadMode, OnSpawnAsGhost;

    /// <summary>Told with the number of a safe spot.</summary>
    public event Action<int>? OnMoveBodyToSafeSpot, OnSpawnAtSafeSpot;

    public event Action<WinningConditionType>? OnWinningConditionIntermediateDebriefing;

    /// <summary>The player may not be revived any more. Not for avatars.</summary>
    public event Action? OnReviveTimeElapsed;

    /// <summary>The player wants to start anew.</summary>
    public void KillSelf() => OnKillSelf?.Invoke();

    /// <summary>The next respawn leads back into the game, not to a ghost.</summary>
    public void SetRespawnWhenPossible() => OnSetRespawnWhenPossible?.Invoke();

    /// <summary>The avatar is about to be photographed.</summary>
    public void ReadyScreenShot() => OnReadyScreenShot?.Invoke();

    public void EnterPlayingState() => OnEnterPlaymode?.Invoke();

    public void SetToSpawnPoint() => OnSetToSpawnPoint?.Invoke();

    /// <summary>Something is to be decided between rounds.</summary>
    public void SetIntermediateDebriefing(WinningConditionType type) => OnWinningConditionIntermediateDebriefing?.Invoke(type);

    /// <summary>The player goes back to the lobby.</summary>
    public void RemoveFromGame() => OnRemoveFromGame?.Invoke();

    public void Respawn() => OnRespawn?.Invoke();

    /// <summary>He doesn't want to be revived.</summary>
    public void SetToDeadMode() => OnSetToDeadMode?.Invoke();

    public void SpawnAsGhost() => OnSpawnAsGhost?.Invoke();

    /// <summary>Shows the avatar where it will be revived.</summary>
    public void MoveBodyToSafeSpot(int index) => OnMoveBodyToSafeSpot?.Invoke(index);

    public void SpawnAtSafeSpot(int index) => OnSpawnAtSafeSpot?.Invoke(index);

    public void ReviveTimeElapsed() => OnReviveTimeElapsed?.Invoke();
}
