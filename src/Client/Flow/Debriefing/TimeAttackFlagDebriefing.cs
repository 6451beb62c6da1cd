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
    QBNetworkGame? game;
    SceneObject? result;
    SpawnRoleModeType previousMode = SpawnRoleModeType.Hidden;
    float? runStartsAt;

    /// <summary>With a <see cref="TimeAttackFlagResult"/>. The scene names it.</summary>
    public SceneObject? ResultTemplate { get; set; }

    static SpawnRoleDataMediator Player => QBGameControllerBase.SpawnRoleDataMediatorLocal;

    FlagDebriefingControl Run => game!.Get<FlagDebriefingControl>();

    protected override void OnEnable()
    {
        game = QBGameControllerBase.Game;
        Run.OnFlagDebriefing += ShowResult;
        game.OnWinningConditionFulfilled += OnRoundEnd;
        Player.SpawnRoleMode.OnChange += OnAvatarStateChanged;
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.OnSetToEditMode += End;
    }

    protected override void OnDisable()
    {
        if (game is null)
            return;
        Run.OnFlagDebriefing -= ShowResult;
        game.OnWinningConditionFulfilled -= OnRoundEnd;
        if (QBGameControllerBase.SpawnRoleDataMediatorLocal is { } player)
            player.SpawnRoleMode.OnChange -= OnAvatarStateChanged;
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.OnSetToEditMode -= End;
    }

    protected override void Update()
    {
        if (runStartsAt is not { } start || Time.Now < start || PlayWait.RoundHasEnded)
            return;
        runStartsAt = null;
        Run.EndFlagCountDown();
        // After a run the avatar still looks forward to the flag.
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.EnterPlayingState();
    }

    /// <summary>Who starts at a checkpoint goes on with his run.</summary>
    void OnAvatarStateChanged(SpawnRoleModeType mode)
    {
        bool comesToLife = mode == SpawnRoleModeType.Playing && previousMode != SpawnRoleModeType.Playing;
        previousMode = mode;
        if (comesToLife && !Run.IsInFlagDebriefing && Player.LastAvatarRespawnType.Value == LastRespawnType.Spawnpoint && WinningConditionControl.PrioritizedCondition is TimeAttackFlagReached)
            CountDown();
    }

    void CountDown()
    {
        runStartsAt = Time.Now + TimeAttackFlagCountDownNotification.Countdown;
        Run.StartFlagCountDown();
        NotificationController.PushNotification(NotificationType.TimeAttackFlagCountDown, new ParameterTable { [NotificationKey.ShowNow] = true }, NotificationLifetime.High);
    }

    /// <param name="time">In ms.</param>
    void ShowResult(int time)
    {
        Player.ReviveState.Value.ResetSafePostions();
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.SetIntermediateDebriefing(WinningConditionType.TimeAttackFlag);
        result = ResultTemplate!.Copy();
        result.Get<TimeAttackFlagResult>()!.Initialize(time, RunAgain);
        FindAbove<IUIStack>()?.Push(result, UIPushOption.InvisibleBlocker, null, UIGroupFlags.SceneObjectUI);
    }

    void RunAgain()
    {
        Close();
        QBGameControllerBase.LocalPlayer.ResetCheckpoint();
        Run.EndFlagDebriefing();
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
        runStartsAt = null;
        if (!Run.IsInFlagDebriefing)
            return;
        Run.EndFlagDebriefing();
        Run.EndFlagCountDown();
    }

    void Close()
    {
        if (result.OrNone() is { } window && FindAbove<IUIStack>() is { } stack && stack.PopToStackElement(window))
            stack.Pop();
        result = null;
    }
}
