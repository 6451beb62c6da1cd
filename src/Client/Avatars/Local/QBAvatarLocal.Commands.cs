/*
 * Connects the avatar to the commands of menus and game modes, most of which end in a change of
 * mode or position. SubscribeToExternalEvents and UnsubscribeFromExternalEvents are mirror images
 * guarded by isSubscribed, so a handler added to one must be added to the other. The end of a
 * round takes a longer path: OnGameStateChange starts a routine that waits for the result poster
 * and only then switches the avatar to waiting.
 */
using System.Collections;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;

namespace Pavuro.Client.Avatars;

/// <summary>Handles commands of menus and game modes while the avatar is active.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>Seconds until the result poster covers the screen.</summary>
    const float PosterFadeIn = 0.35f;

    /// <summary>
    /// Makes repeated calls harmless. Without it, subscribing twice would run each handler twice
    /// per event, and one unsubscription would leave a copy behind.
    /// </summary>
    bool isSubscribed;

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
        // Delegates are equal only if their target is the same object, so this removes the handler
        // only while avatarRespawnHandler is the instance that was subscribed.
        commands.OnRespawn -= avatarRespawnHandler.Respawn;
        QBGameControllerBase.GameEventManager.OnXPRewarded -= AvatarLocal.OnXpProgressing;
        QBGameControllerBase.GameEventManager.GameState.GameStateType.OnChange -= OnGameStateChange;
        QBGameControllerBase.LocalPlayer.OnCheckpointReached -= OnCheckpointReachedResetRevive;
        QBGameControllerBase.LocalPlayer.BoostController.UnSubscribeToBoostChanged(BoostType.ExtraHealthFloatMultiplier,
            OnHealthBoostedChanged);
    }

    void OnEnterPlaymode() => SetMode(AvatarRuntimeState.Playing);

    void OnRemoveFromGame() => SetMode(AvatarRuntimeState.Hidden);

    void OnSetToDeadMode() => SetMode(AvatarRuntimeState.Dead);

    void OnReadyScreenShot() => SetTransparency(1);

    /// <summary>
    /// Time attack flags are the only winning condition with a debriefing mode here. Others throw
    /// instead of leaving the avatar in a wrong mode unnoticed.
    /// </summary>
    void OnIntermediateDebriefing(WinningConditionType type)
    {
        if (type != WinningConditionType.TimeAttackFlag)
            throw new NotSupportedException($"{type} has no debriefing between rounds");
        SetMode(AvatarRuntimeState.TimeAttackFlagDebriefing);
    }

    void OnGameStateChange(QBGameStateType state)
    {
        // Other changes of the game state don't concern the avatar here.
        if (state != QBGameStateType.RoundEnded)
            return;
        // The player is choosing a team or class. Until now, the avatar has been waiting at their checkpoint.
        if (CurrentState == AvatarRuntimeState.Hidden && spawnRoleDataReceiver?.LastRespawnType.Value == LastRespawnType.Checkpoint)
            SetToSpawnTransform();
        // The routine spreads the wait over several frames, so this handler returns immediately.
        AvatarLocal.StartRoutine(WaitForNextRound());
    }

    /// <summary>
    /// Waits until the result poster covers the view before moving the avatar to its start. Until then, players see where the round was
    /// decided. After an interruption, the next round may begin earlier.
    /// </summary>
    IEnumerator WaitForNextRound()
    {
        // With a poster delay of 2 seconds, the wait ends 2.35 seconds from now. Without a round
        // result, the end is now, and only the one frame of the loop below passes.
        float end = Time.Now + (QBGameControllerBase.Game.LastRoundResult is { } result ? result.PosterDelay + PosterFadeIn : 0);
        // The condition is tested after the yield, so at least one frame always passes. The loop
        // ends at whichever comes first, the end time or the next round.
        do
            yield return null;
        while (Time.Now < end && QBGameControllerBase.Game.IsRoundOver);
        // The mode is read only now because it may have changed during the wait. A hidden avatar
        // stays hidden, and a waiting one isn't put into the same mode again.
        if (CurrentState is not (AvatarRuntimeState.Hidden or AvatarRuntimeState.Wait))
            SetMode(AvatarRuntimeState.Wait);
    }
}
