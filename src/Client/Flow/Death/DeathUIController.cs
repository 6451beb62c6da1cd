using Pavuro.Client.Ads;
using Pavuro.Client.Avatars;
using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Flow;

/// <summary>
/// Shows dead players how they died, and lets them respawn, either at a safe position nearby or at the start. Players who pressed the
/// respawn key respawn without further screens.
/// </summary>
public sealed class DeathUIController : Component
{
    /// <summary>
    /// Seconds until players can respawn: from their death if they were killed, and from the last bar if they gave up. The respawn key must
    /// not be the fastest way back into a fight, so those whom another player has killed can't give up.
    /// </summary>
    const float Penalty = 2.6f, Restart = 1;

    QBNetworkGame game = null!;
    SpawnRoleDataMediator player = null!;
    AvatarCommandsPlayModeManager commands = null!;
    SceneObject? message, offer;
    List<IDeathStep> steps = [];
    List<IDeathOffer> offers = [];
    IDeathCleanup? lifeEnd;
    string reason = "";
    float diedAt, gaveUpAt = float.NegativeInfinity;
    bool hasDied, isDefeated;

    /// <summary>Has a <see cref="DeathMessage"/> component.</summary>
    public required SceneObject MessageTemplate { get; set; }

    /// <summary>Has a <see cref="ReviveUIHandler"/> component.</summary>
    public required SceneObject ReviveHandler { get; set; }

    /// <summary>Has a <see cref="DeathUIBoostMenuController"/> component.</summary>
    public required SceneObject BoostMenuTemplate { get; set; }

    bool HasGivenUp => gaveUpAt >= diedAt;

    protected override void OnCreate()
    {
        steps = Object.GetAllBelow<IDeathStep>(includeInactive: true);
        offers = Object.GetAllBelow<IDeathOffer>(includeInactive: true);
        lifeEnd = Object.GetBelow<IDeathCleanup>(includeInactive: true);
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
        // The avatar's own handler may have run first.
        EndMessage();
    }

    void OnLocalPlayerKilled(int victim, int killer, PlayerKilledByType cause)
    {
        isDefeated = killer != victim;
        ShowMessage(KillNotification.Tell(victim, killer, cause));
    }

    void OnLocalAvatarSuicide()
    {
        isDefeated = false;
        ShowMessage("");
    }

    /// <summary>Reminds the player of the goal, if progress is counted. The remaining time is visible anyway.</summary>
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
            // When builders leave the playtest, their other avatar is already the current one.
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(game.LocalPlayer.WoId) is QBAvatarLocal)
                SendCurrentProgressNotification();
        }
        // The player plays again, perhaps because a class arrived that they had chosen before they died.
        if ((mode & (SpawnRoleModeType.Dead | SpawnRoleModeType.Hidden)) == 0)
        {
            FindAbove<IUIStack>()?.Close(message);
            FindAbove<IUIStack>()?.Close(offer);
        }
    }

    /// <summary>All players see who has won and play the next round, even if they were about to respawn.</summary>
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

    void ShowMessage(string text)
    {
        // Players who die after the end of a round respawn for the next one, without any offers.
        if (message != null || QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing || game.IsRoundOver)
            return;
        (hasDied, diedAt, reason) = (true, Time.Now, text);
        QBGameControllerBase.LocalPlayer.BoostController.OnDeath();
        // Moves the cursor over the world, so that a player who is still shooting presses no button, and no bar waits because the cursor
        // happens to be over an offer.
        Input.PlaceLockedCursor(new Vector2(Screen.Width, Screen.Height) / 2);
        if (HasGivenUp || QBGameControllerBase.PlayModeUI is { InLobbyState: true })
        {
            ShowSteps(0);
            return;
        }
        message = Show(MessageTemplate);
        message.Get<DeathMessage>()!.Begin(EndMessage);
    }

    /// <summary>Shows the next bar before the message closes, so that nothing else is visible in between.</summary>
    void EndMessage()
    {
        if (message == null)
            return;
        var told = message;
        message = null;
        ShowSteps(0);
        FindAbove<IUIStack>()?.Close(told);
    }

    /// <summary>Shows the steps one after another, starting with the given one.</summary>
    void ShowSteps(int first)
    {
        for (int i = first; i < steps.Count && game.LocalPlayer.IsDead && !HasGivenUp; i++)
        {
            int next = i + 1;
            if (steps[i].TryShow(() => ShowSteps(next)))
                return;
        }
        ShowDeadmodeUI();
    }

    /// <summary>Does nothing if the player has already respawned or waits for the next round.</summary>
    void ShowDeadmodeUI()
    {
        if (!game.LocalPlayer.IsDead)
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

    /// <summary>Players get at most one offer. If they can revive, they keep everything, so no other offer is needed.</summary>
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
        if (!game.LocalPlayer.IsDead)
            return;
        if (QBGameControllerBase.LocalPlayer.BoostController is { EndingBoosts.Count: > 0 } boosts)
        {
            // Includes those that the player has just bought, which may not have arrived yet.
            string[] kept = [.. boosts.GetAllBoosts().Except(boosts.EndingBoosts).Select(static boost => boost.BoostKey)];
            boosts.RemoveEndingBoosts();
            QBGameControllerBase.OperationRequests.LoseBoosters(kept);
        }
        if (lifeEnd is null)
            ShowBoostMenu();
        else
            lifeEnd.Settle(ShowBoostMenu);
    }

    /// <summary>Does nothing if the player plays again meanwhile, or the round has ended, because all players play the next one.</summary>
    void ShowBoostMenu()
    {
        if (!game.LocalPlayer.IsDead || game.IsRoundOver)
            return;
        offer = Show(BoostMenuTemplate);
        var menu = offer.Get<DeathUIBoostMenuController>()!;
        menu.Initialize(HasGivenUp && !isDefeated ? Restart : diedAt + Penalty - Time.Now);
        if (HasGivenUp)
            menu.OnRespawn();
    }

    SceneObject Show(SceneObject template, Action? onPop = null)
    {
        var bar = template.Copy();
        bar.GetBelow<CauseOfDeathLabel>()?.Show(reason);
        FindAbove<IUIStack>()?.Push(bar, DeathBar.Option, onPop, UIGroupFlags.SceneObjectUI);
        return bar;
    }
}
