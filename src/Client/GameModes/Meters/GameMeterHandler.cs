using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Shows those of the meters below it that this game calls for, and announces what its counters say.</summary>
public sealed class GameMeterHandler : Component
{
    QBNetworkGame game = null!;
    WinningCondition[] played = [];
    List<GameMeterBase> meters = [];
    bool isRoundOver;

    /// <summary>For each own kill that brings a victory nearer.</summary>
    public required AudioSource KillSound { get; set; }

    protected override void OnCreate()
    {
        meters = Object.GetAllBelow<GameMeterBase>(includeInactive: true);
        // Nobody sees a meter before it knows whether it's wanted.
        meters.ForEach(static meter => meter.Object.SetActive(false));
        game = QBGameControllerBase.Game;
        // Also while a menu hides them, or the player is dead.
        game.GameStatCounterManager.OnClearing += KeepNumbers;
        game.OnWinningConditionFulfilled += OnRoundEnd;
        game.NetworkGameStateListener.OnGameStateChanged += FollowRound;
        game.WinningConditionManager.OnWinningConditionAddedOrRemoved += ConditionCountChanged;
        game.GameStatCounterManager.OnCounterTypeChanged += OnGameStatUpdated;
    }

    protected override void OnEnable()
    {
        game.QBPlayerContainer.OnLocalPlayerTeamChanged += AnnounceTeam;
        ConditionCountChanged();
    }

    protected override void OnDisable() => game.QBPlayerContainer.OnLocalPlayerTeamChanged -= AnnounceTeam;

    protected override void OnDestroy()
    {
        game.GameStatCounterManager.OnClearing -= KeepNumbers;
        game.OnWinningConditionFulfilled -= OnRoundEnd;
        game.NetworkGameStateListener.OnGameStateChanged -= FollowRound;
        game.WinningConditionManager.OnWinningConditionAddedOrRemoved -= ConditionCountChanged;
        game.GameStatCounterManager.OnCounterTypeChanged -= OnGameStatUpdated;
    }

    protected override void Update()
    {
        foreach (var meter in meters)
            if (!isRoundOver || !meter.TellsOfRound)
                meter.Refresh();
    }

    /// <summary>The scores are gone right after, but everybody shall see how the round ended.</summary>
    void KeepNumbers()
    {
        game.Get<StarCounter>().LandAll();
        Update();
        isRoundOver = true;
    }

    void OnRoundEnd(RoundResult? result)
    {
        KeepNumbers();
        isRoundOver = result is not null;
    }

    void FollowRound() => isRoundOver &= game.NetworkGameStateListener.CurrentGameState == QBGameStateType.RoundEnded;

    void ConditionCountChanged()
    {
        played = [.. WinningConditionControl.All];
        meters.ForEach(meter => meter.OnRulesChanged(played));
    }

    void AnnounceTeam()
    {
        if (game.TeamManager.TeamCount > 1)
            NotificationController.PushNotification(NotificationType.TeamNotification, NotificationLifetime.High);
    }

    void OnGameStatUpdated(object? sender, OnCounterTypeChangedArgs change)
    {
        // Who builds isn't told how those do who try the world out.
        if (!game.IsPlaying)
            return;
        WinningConditionNotificationManager.UpdateNotification(played, change.ActorNumber, change.CounterType, change.Count);
        if (change.CounterType != GameStatCounterType.Kill || change.ActorNumber != QBGameControllerBase.LocalPlayer.ActorNr)
            return;
        if (played.Any(static condition => condition is KillLimit))
            KillSound.Play();
        // Where something else comes first, the score is that.
        if (played is [KillLimit, ..])
            NotificationController.PushNotification(NotificationType.KillPrimary, NotificationLifetime.Low);
    }
}

/// <summary>A gauge over the world during play. It decides by itself whether the game calls for it.</summary>
public abstract class GameMeterBase : Component
{
    /// <summary>They draw attention to a change. The template names them.</summary>
    public List<GameMeterVisualEffect> GameMeterVisualEffects { get; set; } = [];

    /// <summary>Off: hidden in every game.</summary>
    public bool MeterActive { get; set; } = true;

    /// <summary>When a round is over it keeps its last number until the next one begins.</summary>
    protected internal virtual bool TellsOfRound => false;

    /// <summary>The game calls for it.</summary>
    protected abstract bool IsWanted { get; }

    /// <summary>The world is played for something else, or for another time.</summary>
    /// <param name="played">All that it can be won by; nothing where everybody does as he likes.</param>
    protected internal virtual void OnRulesChanged(WinningCondition[] played)
    {
    }

    internal void Refresh()
    {
        bool isShown = MeterActive && IsWanted;
        if (Object.ActiveSelf != isShown)
            Object.SetActive(isShown);
        if (isShown)
            UpdateValue();
    }

    /// <summary>In every frame in which it is to be seen.</summary>
    protected abstract void UpdateValue();

    protected void ExecuteEffects() => GameMeterVisualEffects.ForEach(static effect => effect.ExecuteEffect());
}
