using Pavuro.Client.Ads;
using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Tells the player how he died, and leads him back: to a safe place near by, or to where everybody begins. Who died by the key for it
/// wants nothing but that.
/// </summary>
public sealed class DeathUIController : Component
{
    /// <summary>Seconds from death until who was killed may play again, and from the last bar on for who gave up.</summary>
    const float Penalty = 2.6f, Restart = 1;

    QBNetworkGame game = null!;
    SpawnRoleDataMediator player = null!;
    AvatarCommandsPlayModeManager commands = null!;
    SceneObject? message, offer;
    List<IDeathStep> steps = [];
    List<IDeathOffer> offers = [];
    ILifeEnd? lifeEnd;
    string reason = "";
    float diedAt, gaveUpAt = float.NegativeInfinity;
    bool hasDied;

    /// <summary>With a <see cref="DeathMessage"/>.</summary>
    public required SceneObject MessageTemplate { get; set; }

    /// <summary>With a <see cref="ReviveUIHandler"/>.</summary>
    public required SceneObject ReviveHandler { get; set; }

    /// <summary>With a <see cref="DeathUIBoostMenuController"/>.</summary>
    public required SceneObject BoostMenuTemplate { get; set; }

    bool IsDead => player.SpawnRoleModeTypeWrapper.IsInMode(SpawnRoleModeType.Dead);

    bool HasGivenUp => gaveUpAt >= diedAt;

    protected override void OnCreate()
    {
        steps = Object.GetAllBelow<IDeathStep>(includeInactive: true);
        offers = Object.GetAllBelow<IDeathOffer>(includeInactive: true);
        lifeEnd = Object.GetBelow<ILifeEnd>(includeInactive: true);
        (game, player, commands) = (QBGameControllerBase.Game, QBGameControllerBase.SpawnRoleDataMediatorLocal,
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode);
        player.OnKilled += OnLocalPlayerKilled;
        player.OnSuicide += OnLocalAvatarSuicide;
        player.SpawnRoleMode.OnChange += OnModeChange;
        commands.OnKillSelf += OnKillSelf;
        game.OnWinningConditionFulfilled += OnRoundEnd;
    }

    protected override void OnDestroy()
    {
        player.OnKilled -= OnLocalPlayerKilled;
        player.OnSuicide -= OnLocalAvatarSuicide;
        player.SpawnRoleMode.OnChange -= OnModeChange;
        commands.OnKillSelf -= OnKillSelf;
        game.OnWinningConditionFulfilled -= OnRoundEnd;
    }

    void OnKillSelf()
    {
        gaveUpAt = Time.Now;
        // The avatar may have heard it first.
        EndMessage();
    }

    void OnLocalPlayerKilled(int victim, int killer, PlayerKilledByType cause) => Tell(KillNotification.Tell(victim, killer, cause));

    void OnLocalAvatarSuicide() => Tell("");

    /// <summary>Reminds him of what he is playing for, where that can be counted. How late it is he sees.</summary>
    static void SendCurrentProgressNotification()
    {
        if (WinningConditionControl.TypeOf(WinningConditionControl.PrioritizedCondition)
            is WinningConditionType.Collectible or WinningConditionType.Kill or WinningConditionType.Oculus)
            NotificationController.PushNotification(NotificationType.CurrentProgress, NotificationLifetime.High);
    }

    void OnModeChange(SpawnRoleModeType mode)
    {
        if (mode == SpawnRoleModeType.Playing && hasDied)
        {
            hasDied = false;
            SendCurrentProgressNotification();
        }
        // He plays again before he has read it.
        if ((mode & (SpawnRoleModeType.Dead | SpawnRoleModeType.Hidden)) == 0)
            FindAbove<IUIStack>()?.Close(message);
    }

    /// <summary>Everybody reads who has won, and plays in the next round, also who was about to come back.</summary>
    void OnRoundEnd(RoundResult? result)
    {
        hasDied = false;
        FindAbove<IUIStack>()?.Close(message);
        if (offer == null)
            return;
        FindAbove<IUIStack>()?.Close(offer);
        offer = null;
        SessionState.Find<IAdUIManager>()?.EndBrief();
        commands.EnterPlayingState();
    }

    void Tell(string text)
    {
        // Who dies when the round is over is fetched for the next one, and asked nothing.
        if (message != null || QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing || PlayWait.RoundHasEnded)
            return;
        (hasDied, diedAt, reason) = (true, Time.Now, text);
        if (HasGivenUp || QBGameControllerBase.PlayModeUI is { InLobbyState: true })
        {
            ShowSteps(0);
            return;
        }
        message = Show(MessageTemplate);
        message.Get<DeathMessage>()!.Begin(EndMessage);
    }

    /// <summary>It gives way to what follows: so nothing else is to be seen in between.</summary>
    void EndMessage()
    {
        if (message == null)
            return;
        var told = message;
        message = null;
        ShowSteps(0);
        FindAbove<IUIStack>()?.Close(told);
    }

    /// <summary>One after the other, from the given one on.</summary>
    void ShowSteps(int first)
    {
        for (int i = first; i < steps.Count && IsDead && !HasGivenUp; i++)
        {
            int next = i + 1;
            if (steps[i].TryShow(() => ShowSteps(next)))
                return;
        }
        ShowDeadmodeUI();
    }

    /// <summary>Who came back by himself, or waits for the next round, is asked nothing.</summary>
    void ShowDeadmodeUI()
    {
        if (!IsDead)
            return;
        var template = FindOffer();
        if (template == null)
        {
            EndLife();
            return;
        }
        offer = Show(template, template == ReviveHandler ? static () => StatsWrapper.Count("Revive.Closed", 1) : null);
        offer.Get<ReviveUIHandlerBase>()!.Initialize(OnDeclined);
    }

    /// <summary>He gets one at most. Who could get up again keeps everything by that.</summary>
    SceneObject? FindOffer()
    {
        if (HasGivenUp)
            return null;
        if (player.ReviveState.Value.CanSafelySpawn)
            return QBClientSettings.ReviveEnabled ? ReviveHandler : null;
        return QBClientSettings.RewardedAdsEnabled ? offers.Find(static keep => keep.IsWanted)?.Template : null;
    }

    void OnDeclined()
    {
        var declined = offer;
        offer = null;
        EndLife();
        FindAbove<IUIStack>()?.Close(declined);
    }

    void EndLife()
    {
        if (QBGameControllerBase.LocalPlayer.PlayAvatar is { CurrentState: AvatarRuntimeState.Revive or AvatarRuntimeState.ReviveWait })
            commands.SetToDeadMode();
        if (!IsDead)
            return;
        if (QBGameControllerBase.LocalPlayer.BoostController is { } boosts && boosts.GetActiveBoosts().Count > 0)
        {
            boosts.RemoveAllBoosts();
            QBGameControllerBase.OperationRequests.LoseBoosters();
        }
        if (lifeEnd is null)
            ShowBoostMenu();
        else
            lifeEnd.Settle(ShowBoostMenu);
    }

    void ShowBoostMenu()
    {
        offer = Show(BoostMenuTemplate);
        var menu = offer.Get<DeathUIBoostMenuController>()!;
        menu.Initialize(HasGivenUp ? Restart : diedAt + Penalty - Time.Now);
        if (HasGivenUp)
            menu.OnRespawn();
    }

    SceneObject Show(SceneObject template, Action? onPop = null)
    {
        var bar = template.Copy();
        bar.GetBelow<Obituary>()?.Show(reason);
        FindAbove<IUIStack>()?.Push(bar, DeathBar.Option, onPop, UIGroupFlags.SceneObjectUI);
        return bar;
    }
}
