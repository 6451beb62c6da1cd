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
    /// <summary>So many seconds into the message it waits for the rest of the news.</summary>
    const float NewsPause = 0.99f;

    QBNetworkGame game = null!;
    SpawnRoleDataMediator player = null!;
    AvatarCommandsPlayModeManager commands = null!;
    SceneObject? blocker, offer;
    List<IDeathNews> news = [];
    List<IDeathStep> steps = [];
    List<IDeathOffer> offers = [];
    string reason = "";
    float diedAt, gaveUpAt = float.NegativeInfinity;
    bool isDeathBriefActive, hasDied;

    // The scene names these.

    /// <summary>With <see cref="DeathReason"/>, seen for a moment.</summary>
    public SceneObject? Message { get; set; }

    public Text? DeathReason { get; set; }

    public NotificationFade? Fader { get; set; }

    /// <summary>Keeps the player from everything else meanwhile.</summary>
    public SceneObject? InvisibleBlocker { get; set; }

    /// <summary>With a <see cref="ReviveUIHandler"/>.</summary>
    public SceneObject? ReviveHandler { get; set; }

    /// <summary>With a <see cref="DeathUIBoostMenuController"/>.</summary>
    public SceneObject? BoostMenuTemplate { get; set; }

    bool IsDead => player.SpawnRoleModeTypeWrapper.IsInMode(SpawnRoleModeType.Dead);

    bool HasGivenUp => gaveUpAt >= diedAt;

    protected override void OnCreate()
    {
        Fader!.OnFinished += OnFadeFinished;
        news = Message!.GetAllBelow<IDeathNews>(includeInactive: true);
        steps = Object.GetAllBelow<IDeathStep>(includeInactive: true);
        offers = Object.GetAllBelow<IDeathOffer>(includeInactive: true);
        (game, player, commands) = (QBGameControllerBase.Game, QBGameControllerBase.SpawnRoleDataMediatorLocal,
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode);
        player.OnKilled += OnLocalPlayerKilled;
        player.OnSuicide += OnLocalAvatarSuicide;
        player.SpawnRoleMode.OnChange += OnModeChange;
        commands.OnKillSelf += OnKillSelf;
        game.OnWinningConditionFulfilled += OnRoundEnd;
    }

    protected override void Update()
    {
        if (!isDeathBriefActive)
            return;
        if (news.Exists(static part => part.IsTelling))
            Fader!.PauseAt(NewsPause);
        else
            Fader!.Unpause();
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
        if (isDeathBriefActive)
            Fader!.Deactivate();
    }

    void OnLocalPlayerKilled(int victim, int killer, PlayerKilledByType cause) =>
        StartDeathBriefing(KillNotification.Tell(victim, killer, cause));

    void OnLocalAvatarSuicide() => StartDeathBriefing("");

    /// <summary>Reminds him of what he is playing for, where there is anything to win.</summary>
    static void SendCurrentProgressNotification()
    {
        if (WinningConditionControl.PrioritizedCondition is not null)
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
        if (isDeathBriefActive && (mode & (SpawnRoleModeType.Dead | SpawnRoleModeType.Hidden)) == 0)
            Fader!.Deactivate();
    }

    /// <summary>Everybody reads who has won, and plays in the next round, also who was about to come back.</summary>
    void OnRoundEnd(RoundResult? result)
    {
        isDeathBriefActive = hasDied = false;
        Fader!.Deactivate();
        Message!.SetActive(false);
        FindAbove<IUIStack>()?.Close(blocker);
        if (offer == null)
            return;
        FindAbove<IUIStack>()?.Close(offer);
        offer = null;
        commands.EnterPlayingState();
    }

    void StartDeathBriefing(string text)
    {
        if (isDeathBriefActive || QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing)
            return;
        (isDeathBriefActive, hasDied, diedAt, reason) = (true, true, Time.Now, text);
        blocker = InvisibleBlocker!.Copy();
        FindAbove<IUIStack>()?.Push(blocker, UIPushOption.InvisibleBlocker | UIPushOption.SuppressInput, null, UIGroupFlags.Popup);
        DeathReason!.Value = text;
        Message!.SetActive(true);
        news.ForEach(static part => part.Begin());
        Fader!.Activate();
        if (HasGivenUp || QBGameControllerBase.PlayModeUI is { InLobbyState: true })
            Fader.Deactivate();
    }

    void OnFadeFinished()
    {
        if (!isDeathBriefActive)
            return;
        isDeathBriefActive = false;
        Message!.SetActive(false);
        // The message also ends with the session.
        if (QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        FindAbove<IUIStack>()?.Close(blocker);
        ShowSteps(0);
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
        Offer(template, template == ReviveHandler ? static () => StatsWrapper.Count("Revive.Closed", 1) : null);
        offer!.Get<ReviveUIHandlerBase>()!.Initialize(OnDeclined);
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
        FindAbove<IUIStack>()?.Close(offer);
        EndLife();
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
        FreeTry.End(this, ShowBoostMenu);
    }

    void ShowBoostMenu()
    {
        Offer(BoostMenuTemplate!, null);
        var menu = offer!.Get<DeathUIBoostMenuController>()!;
        menu.Initialize();
        if (HasGivenUp)
            menu.OnRespawn();
    }

    void Offer(SceneObject template, Action? onPop)
    {
        offer = template.Copy();
        offer.GetBelow<Obituary>()?.Show(reason);
        FindAbove<IUIStack>()?.Push(offer, UIPushOption.HideAll, onPop, UIGroupFlags.SceneObjectUI);
    }
}

/// <summary>Keeps telling how the player died while he decides how he comes back.</summary>
public sealed class Obituary : Component
{
    /// <summary>The template names it.</summary>
    public Text? Text { get; set; }

    public void Show(string reason)
    {
        Text!.Value = reason;
        Object.SetActive(reason.Length > 0);
    }
}
