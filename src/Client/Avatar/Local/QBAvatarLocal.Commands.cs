/*
 * Ties the active avatar to the events of menus, round and progress, most of which end in a change
 * of mode through SetMode. Subscribing and unsubscribing mirror each other line by line and share
 * one flag, so either may be called repeatedly. The end of a round takes a longer way: the state
 * change starts a routine that waits for the poster and then sends the avatar to the wait mode, if
 * that still applies.
 */
using System.Collections;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Avatar;

/// <summary>What menus, the round and the player's progress want of the avatar while it is the active one.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>Seconds in which it covers the screen.</summary>
    const float PosterComes = 0.35f;

    /// <summary>
    /// True between subscribing and unsubscribing. Without it a second subscription would add each
    /// handler again, and one command would then run twice.
    /// </summary>
    bool isSubscribed;

    /// <summary>
    /// Whatever is added here needs its counterpart in UnsubscribeFromExternalEvents, or an avatar
    /// that is no longer active goes on obeying.
    /// </summary>
    void SubscribeToExternalEvents()
    {
        if (isSubscribed)
            return;
        isSubscribed = true;
        var commands = QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode;
        commands.OnKillSelf += KillSelf;
        commands.OnSetRespawnWhenPossible += OnSetRespawnWhenPossible;
        commands.OnEnterPlaymode += OnEnterPlaymode;
        commands.OnSetToSpawnPoint += SetToSpawnTransform;
        commands.OnMoveBodyToSafeSpot += MoveBodyToSafeSpot;
        commands.OnSpawnAtSafeSpot += SpawnAtSafeSpot;
        commands.OnReadyScreenShot += OnReadyScreenShot;
        commands.OnWinningConditionIntermediateDebriefing += OnIntermediateDebriefing;
        commands.OnRemoveFromGame += OnRemoveFromGame;
        commands.OnSpawnAsGhost += OnSetSpawnAsGhost;
        commands.OnSetToDeadMode += OnSetToDeadMode;
        commands.OnRespawn += avatarRespawnHandler.Respawn;
        QBGameControllerBase.GameEventManager.OnXPRewarded += AvatarLocal.OnXpProgressing;
        QBGameControllerBase.GameEventManager.GameState.GameStateType.OnChange += OnGameStateChange;
        QBGameControllerBase.LocalPlayer.OnCheckpointReached += OnCheckpointReachedResetRevive;
        QBGameControllerBase.LocalPlayer.BoostController.SubscribeToBoostChanged(BoostType.ExtraHealthFloatMultiplier,
            OnHealthBoostedChanged);
    }

    void UnsubscribeFromExternalEvents()
    {
        if (!isSubscribed)
            return;
        isSubscribed = false;
        // Looked up anew, so this has to run while the session still leads to the same objects as
        // at subscription: removing a handler from another object does nothing and raises no
        // error.
        var commands = QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode;
        commands.OnKillSelf -= KillSelf;
        commands.OnSetRespawnWhenPossible -= OnSetRespawnWhenPossible;
        commands.OnEnterPlaymode -= OnEnterPlaymode;
        commands.OnSetToSpawnPoint -= SetToSpawnTransform;
        commands.OnMoveBodyToSafeSpot -= MoveBodyToSafeSpot;
        commands.OnSpawnAtSafeSpot -= SpawnAtSafeSpot;
        commands.OnReadyScreenShot -= OnReadyScreenShot;
        commands.OnWinningConditionIntermediateDebriefing -= OnIntermediateDebriefing;
        commands.OnRemoveFromGame -= OnRemoveFromGame;
        commands.OnSpawnAsGhost -= OnSetSpawnAsGhost;
        commands.OnSetToDeadMode -= OnSetToDeadMode;
        // Matches the one added because delegates are equal when object and method are, which
        // holds as long as avatarRespawnHandler is the same object.
        commands.OnRespawn -= avatarRespawnHandler.Respawn;
        QBGameControllerBase.GameEventManager.OnXPRewarded -= AvatarLocal.OnXpProgressing;
        QBGameControllerBase.GameEventManager.GameState.GameStateType.OnChange -= OnGameStateChange;
        QBGameControllerBase.LocalPlayer.OnCheckpointReached -= OnCheckpointReachedResetRevive;
        QBGameControllerBase.LocalPlayer.BoostController.UnSubscribeToBoostChanged(BoostType.ExtraHealthFloatMultiplier,
            OnHealthBoostedChanged);
    }

    /// <summary>
    /// Goes past the respawn handler, so its choice of ghost or player is neither asked nor used
    /// up. If the round has ended, the walk mode passes him on to waiting.
    /// </summary>
    void OnEnterPlaymode() => SetMode(AvatarRuntimeState.Playing);

    void OnRemoveFromGame() => SetMode(AvatarRuntimeState.Hidden);

    void OnSetToDeadMode() => SetMode(AvatarRuntimeState.Dead);

    void OnReadyScreenShot() => SetTransparency(1);

    void OnIntermediateDebriefing(WinningConditionType type)
    {
        // Just this type has a mode for its debriefing; another one fails loudly instead of
        // leaving the avatar in the wrong mode.
        if (type != WinningConditionType.TimeAttackFlag)
            throw new NotSupportedException($"Nothing is shown between rounds that end by {type}.");
        SetMode(AvatarRuntimeState.TimeAttackFlagDebriefing);
    }

    void OnGameStateChange(QBGameStateType state)
    {
        // Leaving this state needs nothing here, as the wait mode looks at the game state itself
        // in each frame.
        if (state == QBGameStateType.RoundEnded)
            AvatarLocal.StartRoutine(WaitForNextRound());
    }

    /// <summary>Where the deed was done everybody still sees it. He goes to his start when the poster covers the way.</summary>
    IEnumerator WaitForNextRound()
    {
        // With a poster delay of 2 seconds it waits 2.35, until the poster covers the screen.
        // Without a result there is no poster to wait for, and the time is 0.
        yield return Wait.Seconds(QBGameControllerBase.Game.LastRoundResult is { } result ? result.PosterDelay + PosterComes : 0);
        // Asked again because the wait gives time for change: the next round may have begun, or
        // the player may have gone to the lobby, where he stays. Who waits already is left alone,
        // since setting the same mode would begin it anew and place him again.
        if (GameState == QBGameStateType.RoundEnded && CurrentState is not (AvatarRuntimeState.Hidden or AvatarRuntimeState.Wait))
            SetMode(AvatarRuntimeState.Wait);
    }
}
