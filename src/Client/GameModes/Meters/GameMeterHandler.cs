using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Shows those of its meters that the game needs, and notifies players of changed scores.</summary>
public sealed class GameMeterHandler : Component
{
    QBNetworkGame game = null!;
    WinningCondition[] played = [];
    List<GameMeterBase> meters = [];
    bool isRoundOver;

    /// <summary>Played for each of the player's kills that count toward winning.</summary>
    public required AudioSource KillSound { get; set; }

    protected override void OnCreate()
    {
        meters = Object.GetAllBelow<GameMeterBase>(includeInactive: true);
        // Hidden until the meters know whether they are needed.
        meters.ForEach(static meter => meter.Object.SetActive(false));
        game = QBGameControllerBase.Game;
        // Subscribed even while a menu hides the meters, or the player is dead.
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

    /// <summary>Keeps the final scores visible, because they are cleared immediately afterwards.</summary>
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

    void FollowRound() => isRoundOver &= game.IsRoundOver;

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
        // Builders don't get notifications about the scores of playtests.
        if (!game.IsPlaying)
            return;
        WinningConditionNotificationManager.UpdateNotification(played, change.ActorNumber, change.CounterType, change.Count);
        if (change.CounterType != GameStatCounterType.Kill || change.ActorNumber != QBGameControllerBase.LocalPlayer.ActorNr)
            return;
        if (played.Any(static condition => condition is KillLimit))
            KillSound.Play();
        // Only if kills are the main goal.
        if (played is [KillLimit, ..])
            NotificationController.PushNotification(NotificationType.KillPrimary, NotificationLifetime.Low);
    }
}

/// <summary>A meter on the HUD. Each meter decides whether the game needs it.</summary>
public abstract class GameMeterBase : Component
{
    /// <summary>Draw attention to changes. Set by the template.</summary>
    public List<GameMeterVisualEffect> GameMeterVisualEffects { get; set; } = [];

    /// <summary>If false, hidden in all games.</summary>
    public bool MeterActive { get; set; } = true;

    /// <summary>Whether it keeps its last value after a round, until the next one begins.</summary>
    protected internal virtual bool TellsOfRound => false;

    /// <summary>Whether the game needs this meter.</summary>
    protected abstract bool IsWanted { get; }

    /// <summary>The winning conditions or the time limit have changed.</summary>
    /// <param name="played">All ways to win; empty if there are none.</param>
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

    /// <summary>Called every frame while it is visible.</summary>
    protected abstract void UpdateValue();

    protected void ExecuteEffects() => GameMeterVisualEffects.ForEach(static effect => effect.ExecuteEffect());
}
