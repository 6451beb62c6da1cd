using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Tells the player how he died, and leads him back: to a safe place near by, or to where everybody begins.</summary>
public sealed class DeathUIController : Component
{
    /// <summary>So many seconds into the message it waits for the rest of the news.</summary>
    const float NewsPause = 0.99f;

    SpawnRoleDataMediator player = null!;
    SceneObject? blocker, offer;
    List<IDeathNews> news = [];
    List<IDeathStep> steps = [];
    List<IDeathOffer> offers = [];
    bool isDeathBriefActive;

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

    protected override void OnCreate()
    {
        Fader!.OnFinished += OnFadeFinished;
        news = Message!.GetAllBelow<IDeathNews>(includeInactive: true);
        steps = Object.GetAllBelow<IDeathStep>(includeInactive: true);
        offers = Object.GetAllBelow<IDeathOffer>(includeInactive: true);
        player = QBGameControllerBase.SpawnRoleDataMediatorLocal;
        player.OnKilled += OnLocalPlayerKilled;
        player.OnSuicide += OnLocalAvatarSuicide;
        player.SpawnRoleMode.OnChange += OnModeChange;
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
    }

    void OnLocalPlayerKilled(int victim, int killer, PlayerKilledByType cause) =>
        StartDeathBriefing(KillNotification.Tell(victim, killer, cause));

    void OnLocalAvatarSuicide() => StartDeathBriefing(TM._("Respawning.."));

    /// <summary>He plays again before he has read it.</summary>
    void OnModeChange(SpawnRoleModeType mode)
    {
        if (isDeathBriefActive && (mode & (SpawnRoleModeType.Dead | SpawnRoleModeType.Hidden)) == 0)
            Fader!.Deactivate();
    }

    void StartDeathBriefing(string text)
    {
        if (isDeathBriefActive || QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing)
            return;
        blocker = InvisibleBlocker!.Copy();
        FindAbove<IUIStack>()?.Push(blocker, UIPushOption.InvisibleBlocker | UIPushOption.SuppressInput, null, UIGroupFlags.Popup);
        isDeathBriefActive = true;
        DeathReason!.Value = text;
        Message!.SetActive(true);
        news.ForEach(static part => part.Begin());
        Fader!.Activate();
        if (QBGameControllerBase.PlayModeUI is { InLobbyState: true })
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
        for (int i = first; i < steps.Count && IsDead; i++)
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
        bool hasSafePlace = player.ReviveState.Value.CanSafelySpawn;
        if (hasSafePlace && QBClientSettings.ReviveEnabled)
            ShowReviveMenu();
        else if (hasSafePlace || !QBClientSettings.RewardedAdsEnabled || !offers.Exists(keep => keep.TryOffer(GoOnWithout)))
            EndLife();
    }

    /// <summary>Unless the round has ended meanwhile.</summary>
    void GoOnWithout()
    {
        if (IsDead)
            EndLife();
    }

    void EndLife()
    {
        QBGameControllerBase.LocalPlayer.BoostController.RemoveAllBoosts();
        FreeTry.End(this, ShowBoostMenu);
    }

    void ShowReviveMenu()
    {
        offer = ReviveHandler!.Copy();
        FindAbove<IUIStack>()?.Push(offer, UIPushOption.HideAll, static () => StatsWrapper.Count("Revive.Closed", 1),
            UIGroupFlags.SceneObjectUI);
        offer.Get<ReviveUIHandler>()!.Initialize(ReviveNotClicked);
    }

    void ReviveNotClicked()
    {
        // Who has watched in vain stands already where he would have gone on.
        if (IsDead || QBGameControllerBase.LocalPlayer.PlayAvatar is { CurrentState: AvatarRuntimeState.ReviveWait })
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.SetToDeadMode();
        FindAbove<IUIStack>()?.Close(offer);
        GoOnWithout();
    }

    void ShowBoostMenu()
    {
        var menu = BoostMenuTemplate!.Copy();
        FindAbove<IUIStack>()?.Push(menu, UIPushOption.HideAll, null, UIGroupFlags.SceneObjectUI);
        menu.Get<DeathUIBoostMenuController>()!.Initialize();
    }
}
