using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Controls a player's time attack runs. Spawning at the start begins a countdown. Reaching the flag shows the time, followed by the next
/// run. Windows that cover these screens don't delay a run.
/// </summary>
public sealed class TimeAttackFlagDebriefing : Component
{
    // Stored, because the session may end before this component.
    QBNetworkGame game = null!;
    FlagDebriefingControl run = null!;
    SpawnRoleDataMediator player = null!;
    AvatarCommandsBuildModeManager commands = null!;

    SceneObject? result, standings;
    SpawnRoleModeType previousMode = SpawnRoleModeType.Hidden;

    /// <summary>In ms of the server's clock.</summary>
    int? countsFrom, runStartsAt;

    bool hasBegun;

    /// <summary>Has a <see cref="TimeAttackFlagResult"/> component.</summary>
    public required SceneObject ResultTemplate { get; set; }

    /// <summary>With <see cref="RunStandings"/>.</summary>
    public required SceneObject StandingsTemplate { get; set; }

    static int Now => QBNetworkGame.ServerTimeInMilliSeconds;

    protected override void OnCreate()
    {
        (game, run) = (QBGameControllerBase.Game, QBGameControllerBase.FlagDebriefingControl);
        (player, commands) = (QBGameControllerBase.SpawnRoleDataMediatorLocal,
            QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode);
        run.OnFlagDebriefing += ShowResult;
        game.OnWinningConditionFulfilled += OnRoundEnd;
        player.SpawnRoleMode.OnChange += OnAvatarStateChanged;
        player.WoId.OnChange += OnAvatarReplaced;
        commands.OnSetToEditMode += GoBackToBuilding;
    }

    protected override void OnDestroy()
    {
        run.OnFlagDebriefing -= ShowResult;
        game.OnWinningConditionFulfilled -= OnRoundEnd;
        player.SpawnRoleMode.OnChange -= OnAvatarStateChanged;
        player.WoId.OnChange -= OnAvatarReplaced;
        commands.OnSetToEditMode -= GoBackToBuilding;
    }

    protected override void Update()
    {
        // In a playtest, the run begins immediately, wherever the builder is.
        if (!hasBegun && !run.IsInFlagDebriefing)
            run.EndFlagCountDown(Now);
        hasBegun = true;
        if (countsFrom is { } first && HasCome(first))
        {
            countsFrom = null;
            ShowCountDown();
        }
        if (runStartsAt is not { } start || !HasCome(start) || game.IsRoundOver)
            return;
        runStartsAt = null;
        run.EndFlagCountDown(start);
        // After a run, the avatar is still in its debriefing state. Players who are already playing keep their view.
        if (QBGameControllerBase.LocalPlayer.PlayAvatar is not { CurrentState: AvatarRuntimeState.Playing })
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.EnterPlayingState();
    }

    /// <summary>
    /// Players who respawn at a checkpoint continue their run. Players who arrive between two rounds get the countdown of the next round.
    /// If the game's main goal is another one, the run begins without a countdown.
    /// </summary>
    void OnAvatarStateChanged(SpawnRoleModeType mode)
    {
        bool comesToLife = mode == SpawnRoleModeType.Playing && previousMode != SpawnRoleModeType.Playing;
        previousMode = mode;
        // The player is choosing another team or class, and gets a new countdown afterwards.
        if (run.IsInFlagDebriefing && mode == SpawnRoleModeType.Hidden)
        {
            FlagDebriefingControl.ResetToSpawnPoint();
            End();
        }
        if (!comesToLife || !SessionState.IsInPlay || game.IsRoundOver || run.IsInFlagDebriefing
            || player.LastAvatarRespawnType.Value != LastRespawnType.Spawnpoint)
            return;
        if (WinningConditionControl.HasRuns)
            CountDown(after: 0);
        else
            run.EndFlagCountDown(Now);
    }

    /// <summary>Players can take another class while they are playing. It begins at the start.</summary>
    void OnAvatarReplaced(int id) => previousMode = SpawnRoleModeType.Hidden;

    static bool HasCome(int moment) => unchecked(Now - moment) >= 0;

    /// <param name="after">In seconds.</param>
    void CountDown(int after)
    {
        countsFrom = unchecked(Now + after * 1000);
        runStartsAt = unchecked(countsFrom + TimeAttackFlagCountDownNotification.Countdown * 1000);
        run.StartFlagCountDown();
    }

    void ShowCountDown()
    {
        standings.OrNull()?.Destroy();
        standings = StandingsTemplate.Copy(Object);
        NotificationController.PushNotification(NotificationType.TimeAttackFlagCountDown,
            new ParameterTable { [NotificationKey.ShowNow] = true, [NotificationKey.TimeStamp] = runStartsAt }, NotificationLifetime.High);
    }

    /// <param name="time">In ms.</param>
    void ShowResult(int time)
    {
        player.ReviveState.Value.ResetSafePostions();
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.SetIntermediateDebriefing(WinningConditionType.TimeAttackFlag);
        result = ResultTemplate.Copy();
        result.Get<TimeAttackFlagResult>()!.Initialize(time, RunAgain);
        // Players with a keyboard can write to the others. On touch screens, the controls are in the way.
        var option = QBGameControllerBase.PlayModeUI is { HasKeys: false } ? UIPushOption.InvisibleBlocker : UIPushOption.AtOnce;
        FindAbove<IUIStack>()?.Push(result, option, null, UIGroupFlags.SceneObjectUI);
    }

    void RunAgain()
    {
        Close();
        FlagDebriefingControl.ResetToSpawnPoint();
        // The avatar may have fallen off the flag's platform.
        if (game.LocalPlayer.IsDead)
        {
            var avatar = QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode;
            avatar.SetRespawnWhenPossible();
            avatar.Respawn();
        }
        run.EndFlagDebriefing();
        CountDown(Lives.WayBack);
    }

    void OnRoundEnd(RoundResult? winner)
    {
        End();
        // The next round begins with another countdown.
        previousMode = SpawnRoleModeType.Hidden;
    }

    void GoBackToBuilding()
    {
        End();
        hasBegun = false;
    }

    /// <summary>Allows the player to reach flags again.</summary>
    void End()
    {
        Close();
        standings.OrNull()?.Destroy();
        countsFrom = runStartsAt = null;
        if (!run.IsInFlagDebriefing)
            return;
        run.EndFlagDebriefing();
        run.EndFlagCountDown(Now);
    }

    void Close()
    {
        FindAbove<IUIStack>()?.Close(result);
        result = null;
    }
}
