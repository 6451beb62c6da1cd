using System.Collections;
using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Leads through runs against time: from the place where one starts by a countdown to the flag, to one's time, and back to the start.</summary>
public sealed class TimeAttackFlagDebriefing : Component
{
    /// <summary>Seconds after a countdown in which no other one begins.</summary>
    const float Pause = 4;

    SpawnRoleModeType previousAvatarModeType = SpawnRoleModeType.Hidden;
    float countdownEndTime = -Pause;
    TimeAttackFlagResult? shown;
    Routine? countdown;
    QBNetworkGame? game;

    /// <summary>The scene names it: a window with a <see cref="TimeAttackFlagResult"/>.</summary>
    public SceneObject? ResultTemplate { get; set; }

    static FlagDebriefingControl Run => QBGameControllerBase.FlagDebriefingControl;

    static AvatarCommandsPlayModeManager Avatar => QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode;

    protected override void OnEnable()
    {
        game = QBGameControllerBase.Game;
        QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode.OnChange += OnAvatarStateChanged;
        game.NetworkGameStateListener.OnGameStateChanged += OnRoundChanged;
        Run.OnFlagDebriefing += Show;
    }

    protected override void OnDisable()
    {
        if (QBGameControllerBase.Game != game || game is null)
            return;
        QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleMode.OnChange -= OnAvatarStateChanged;
        game.NetworkGameStateListener.OnGameStateChanged -= OnRoundChanged;
        Run.OnFlagDebriefing -= Show;
        End();
    }

    /// <summary>Who begins at the start has to wait for the countdown; who comes back at a checkpoint runs on.</summary>
    void OnAvatarStateChanged(SpawnRoleModeType mode)
    {
        if (mode == SpawnRoleModeType.Playing && previousAvatarModeType is SpawnRoleModeType.Hidden or SpawnRoleModeType.Dead && !Run.IsInFlagDebriefing
            && Time.Now - countdownEndTime >= Pause && WinningConditionControl.PrioritizedCondition is TimeAttackFlagReached
            && QBGameControllerBase.SpawnRoleDataMediatorLocal.LastAvatarRespawnType.Value == LastRespawnType.Spawnpoint)
            countdown = StartRoutine(CountDown());
        previousAvatarModeType = mode;
    }

    void OnRoundChanged()
    {
        if (game!.NetworkGameStateListener.CurrentGameState == QBGameStateType.RoundEnded)
            End();
    }

    void Show(int captureTime)
    {
        var window = ResultTemplate!.Copy();
        shown = window.Get<TimeAttackFlagResult>()!;
        shown.Initialize(captureTime);
        shown.OnPlay += Continue;
        FindAbove<IUIStack>()!.Push(window, UIPushOption.InvisibleBlocker, onPop: null, UIGroupFlags.InventoryUI);
        Avatar.SetIntermediateDebriefing(WinningConditionType.TimeAttackFlag);
    }

    /// <summary>The player wants to run again.</summary>
    void Continue()
    {
        Close();
        QBGameControllerBase.LocalPlayer.ResetCheckpoint();
        Run.EndFlagDebriefing();
        countdown = StartRoutine(CountDown());
    }

    IEnumerator CountDown()
    {
        Run.StartFlagCountDown();
        NotificationController.PushNotification(NotificationType.TimeAttackFlagCountDown, new ParameterTable { [NotificationKey.ShowNow] = true }, NotificationLifetime.High);
        yield return Wait.Seconds(FlagDebriefingControl.CountDown);
        EndCountDown();
        Avatar.EnterPlayingState();
    }

    /// <summary>The round is over, or the player goes.</summary>
    void End()
    {
        countdown?.Stop();
        if (!Run.IsInFlagDebriefing)
            return;
        if (shown != null)
            Run.EndFlagDebriefing();
        Close();
        EndCountDown();
        previousAvatarModeType = SpawnRoleModeType.Hidden;
    }

    void EndCountDown()
    {
        countdownEndTime = Time.Now;
        Run.EndFlagCountDown();
    }

    void Close()
    {
        if (shown.OrNone() is { } window && FindAbove<IUIStack>() is { } stack && stack.PopToStackElement(window.Object))
            stack.Pop();
        shown = null;
    }
}

/// <summary>How the player has run, and who leads.</summary>
public sealed class TimeAttackFlagResult : Component
{
    public event Action? OnPlay;

    // The template names these.

    public Text? TimeText { get; set; }

    public Text? PraiseText { get; set; }

    /// <summary>For the best time of all.</summary>
    public SceneObject? Trophy { get; set; }

    public ScoreBoardController? ScoreBoardController { get; set; }

    public LocalPlayerScore? LocalPlayerScore { get; set; }

    public Button? PlayButton { get; set; }

    /// <param name="captureTime">In ms.</param>
    public void Initialize(int captureTime)
    {
        const GameStatCounterType Type = GameStatCounterType.TimeAttackFlag;
        bool isBest = QBGameControllerBase.Game.QBPlayerContainer.Values.All(player => GameStatCounterManager.IsNewScoreBetter(captureTime, player.GetGameStat(Type), Type));
        bool isOwnBest = GameStatCounterManager.IsNewScoreBetter(captureTime, QBGameControllerBase.LocalPlayer.GetGameStat(Type), Type);
        TimeText!.Value = WinningConditionControl.MakeIntoScoreText(captureTime, Type);
        PraiseText!.Value = isBest ? TM._("Best Time!") : isOwnBest ? TM._("Your Best Time") : "";
        Trophy!.SetActive(isBest);
    }

    protected override void Start()
    {
        PlayButton!.Clicked += () => OnPlay?.Invoke();
        ScoreBoardController!.GetInstantiatedScoreboard().Initialize(GameStatCounterType.TimeAttackFlag);
        LocalPlayerScore!.Activate();
    }
}
