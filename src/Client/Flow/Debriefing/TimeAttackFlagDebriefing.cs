using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Leads a player through his runs against time: whoever comes to life at the start is counted down, whoever reaches the flag sees his
/// time and runs again.
/// </summary>
public sealed class TimeAttackFlagDebriefing : Component
{
    // They may outlive the game's own.
    QBNetworkGame? game;
    FlagDebriefingControl run = null!;
    SpawnRoleDataMediator player = null!;
    AvatarCommandsBuildModeManager commands = null!;

    SceneObject? result, standings;
    SpawnRoleModeType previousMode = SpawnRoleModeType.Hidden;
    float? runStartsAt;

    /// <summary>With a <see cref="TimeAttackFlagResult"/>. The scene names it.</summary>
    public SceneObject? ResultTemplate { get; set; }

    /// <summary>With <see cref="RunStandings"/>. The scene names it.</summary>
    public SceneObject? StandingsTemplate { get; set; }

    protected override void OnEnable()
    {
        (game, run) = (QBGameControllerBase.Game, QBGameControllerBase.FlagDebriefingControl);
        (player, commands) = (QBGameControllerBase.SpawnRoleDataMediatorLocal,
            QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode);
        run.OnFlagDebriefing += ShowResult;
        game.OnWinningConditionFulfilled += OnRoundEnd;
        player.SpawnRoleMode.OnChange += OnAvatarStateChanged;
        commands.OnSetToEditMode += End;
        // Who tries his world out runs from where he lands.
        if (QBGameControllerBase.GameMode == QBGameMode.Edit)
            run.EndFlagCountDown();
    }

    protected override void OnDisable()
    {
        if (game is null)
            return;
        run.OnFlagDebriefing -= ShowResult;
        game.OnWinningConditionFulfilled -= OnRoundEnd;
        player.SpawnRoleMode.OnChange -= OnAvatarStateChanged;
        commands.OnSetToEditMode -= End;
    }

    protected override void Update()
    {
        if (runStartsAt is not { } start || Time.Now < start || PlayWait.RoundHasEnded)
            return;
        runStartsAt = null;
        run.EndFlagCountDown();
        // After a run the avatar still looks forward to the flag.
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.EnterPlayingState();
    }

    /// <summary>Who starts at a checkpoint goes on with his run.</summary>
    void OnAvatarStateChanged(SpawnRoleModeType mode)
    {
        bool comesToLife = mode == SpawnRoleModeType.Playing && previousMode != SpawnRoleModeType.Playing;
        previousMode = mode;
        if (!comesToLife || run.IsInFlagDebriefing || player.LastAvatarRespawnType.Value != LastRespawnType.Spawnpoint)
            return;
        if (WinningConditionControl.PrioritizedCondition is TimeAttackFlagReached)
            CountDown();
        else
            // Where runs are a sideline nobody waits for them.
            run.EndFlagCountDown();
    }

    void CountDown()
    {
        runStartsAt = Time.Now + TimeAttackFlagCountDownNotification.Countdown;
        run.StartFlagCountDown();
        standings.OrNone()?.Destroy();
        standings = StandingsTemplate!.Copy(Object);
        NotificationController.PushNotification(NotificationType.TimeAttackFlagCountDown,
            new ParameterTable { [NotificationKey.ShowNow] = true }, NotificationLifetime.High);
    }

    /// <param name="time">In ms.</param>
    void ShowResult(int time)
    {
        player.ReviveState.Value.ResetSafePostions();
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.SetIntermediateDebriefing(WinningConditionType.TimeAttackFlag);
        result = ResultTemplate!.Copy();
        result.Get<TimeAttackFlagResult>()!.Initialize(time, RunAgain);
        FindAbove<IUIStack>()?.Push(result, UIPushOption.InvisibleBlocker, null, UIGroupFlags.SceneObjectUI);
    }

    void RunAgain()
    {
        Close();
        QBGameControllerBase.LocalPlayer.ResetCheckpoint();
        run.EndFlagDebriefing();
        CountDown();
    }

    void OnRoundEnd(RoundResult? winner)
    {
        End();
        // The next round counts down anew.
        previousMode = SpawnRoleModeType.Hidden;
    }

    /// <summary>Flags can be reached again.</summary>
    void End()
    {
        Close();
        standings.OrNone()?.Destroy();
        runStartsAt = null;
        if (!run.IsInFlagDebriefing)
            return;
        run.EndFlagDebriefing();
        run.EndFlagCountDown();
    }

    void Close()
    {
        FindAbove<IUIStack>()?.Close(result);
        result = null;
    }
}
