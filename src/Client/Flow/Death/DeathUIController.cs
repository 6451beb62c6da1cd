using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Tells the player how he died, and leads him back: to a safe place near by, or to where everybody begins.</summary>
public sealed class DeathUIController : Component
{
    SpawnRoleDataMediator player = null!;
    SceneObject? blocker, offer;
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
        player = QBGameControllerBase.SpawnRoleDataMediatorLocal;
        player.OnKilled += OnLocalPlayerKilled;
        player.OnSuicide += OnLocalAvatarSuicide;
        player.SpawnRoleMode.OnChange += OnModeChange;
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
        if (QBGameControllerBase.JoinState == QBJoinState.Playing)
            ShowDeadmodeUI();
    }

    /// <summary>Who came back by himself, or waits for the next round, is asked nothing.</summary>
    void ShowDeadmodeUI()
    {
        FindAbove<IUIStack>()?.Close(blocker);
        if (!IsDead)
            return;
        if (QBClientSettings.ReviveEnabled && player.ReviveState.Value.CanSafelySpawn)
            ShowReviveMenu();
        else
            EndLife();
    }

    void EndLife() => FreeTry.End(this, ShowBoostMenu);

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
        if (IsDead)
            EndLife();
    }

    void ShowBoostMenu()
    {
        var menu = BoostMenuTemplate!.Copy();
        FindAbove<IUIStack>()?.Push(menu, UIPushOption.HideAll, null, UIGroupFlags.SceneObjectUI);
        menu.Get<DeathUIBoostMenuController>()!.Initialize();
    }
}
