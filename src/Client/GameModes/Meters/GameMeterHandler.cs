using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Shows those of the meters below it that this game calls for, and announces what its counters say.</summary>
public sealed class GameMeterHandler : Component
{
    QBNetworkGame? game;
    WinningCondition[] played = [];
    List<GameMeterBase> meters = [];

    protected override void OnCreate()
    {
        meters = Object.GetAllBelow<GameMeterBase>(includeInactive: true);
        // Nobody sees a meter before it knows whether it's wanted.
        meters.ForEach(static meter => meter.Object.SetActive(false));
    }

    protected override void OnEnable()
    {
        game = QBGameControllerBase.Game;
        game.WinningConditionManager.OnWinningConditionAddedOrRemoved += ConditionCountChanged;
        game.GameStatCounterManager.OnCounterTypeChanged += OnGameStatUpdated;
        game.QBPlayerContainer.OnLocalPlayerTeamChanged += AnnounceTeam;
        ConditionCountChanged();
    }

    protected override void OnDisable()
    {
        if (game is null)
            return;
        game.WinningConditionManager.OnWinningConditionAddedOrRemoved -= ConditionCountChanged;
        game.GameStatCounterManager.OnCounterTypeChanged -= OnGameStatUpdated;
        game.QBPlayerContainer.OnLocalPlayerTeamChanged -= AnnounceTeam;
    }

    protected override void Update() => meters.ForEach(static meter => meter.Refresh());

    void ConditionCountChanged()
    {
        played = [.. WinningConditionControl.All];
        meters.ForEach(meter => meter.OnRulesChanged(played));
    }

    void AnnounceTeam()
    {
        if (game!.TeamManager.TeamCount > 1)
            NotificationController.PushNotification(NotificationType.TeamNotification, NotificationLifetime.High);
    }

    void OnGameStatUpdated(object? sender, OnCounterTypeChangedArgs change)
    {
        WinningConditionNotificationManager.UpdateNotification(played, change.ActorNumber, change.CounterType, change.Count);
        if (change.CounterType == GameStatCounterType.Kill && change.ActorNumber == QBGameControllerBase.LocalPlayer.ActorNr
            && Array.Exists(played, static condition => condition is KillLimit))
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
