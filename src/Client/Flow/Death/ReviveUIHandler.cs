using System.Collections;
using System.Globalization;
using Pavuro.Client.Ads;
using Pavuro.Client.Avatars;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Offers dead players something for watching an ad, for a few seconds.</summary>
public abstract class ReviveUIHandlerBase : DeathBar
{
    AvatarCommandsPlayModeManager? commands;
    float passed;
    double adSince;
    bool isOver;

    /// <summary>Continues without it.</summary>
    public required Button ContinueButton { get; set; }

    public required Button WatchAdButton { get; set; }

    /// <summary>Part of that button.</summary>
    public required AdLabel AdSign { get; set; }

    public required Image TimerFill { get; set; }

    public required Text TimerText { get; set; }

    /// <summary>Has a <see cref="ContinueButtonLockCursor"/> component.</summary>
    public required SceneObject ContinuePopup { get; set; }

    /// <summary>In seconds. During shorter ads, players don't look away.</summary>
    public float BriefAd { get; set; } = 3;

    protected AvatarCommandsPlayModeManager Commands => commands ??= QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode;

    protected abstract AdContext AdContext { get; }

    /// <summary>Builders get it for free in playtests.</summary>
    static bool IsFree => QBGameControllerBase.EditModeUI is not null;

    /// <param name="onContinue">Called if the player continues without it.</param>
    public virtual void Initialize(Action onContinue)
    {
        ContinueButton.Interactable = WatchAdButton.Interactable = false;
        ContinueButton.Clicked += () => isOver = true;
        ContinueButton.Clicked += onContinue;
        WatchAdButton.Clicked += OnWatchAdClicked;
        AdSign.Show(isAdNext: !IsFree);
        Commands.OnReviveTimeElapsed += ReviveTimeElapsed;
    }

    protected abstract void OnRewardedAdWatched(RewardedAdResult result);

    /// <summary>Called when the time is up.</summary>
    protected virtual void OnTimeElapsed() => OnRewardedAdWatched(RewardedAdResult.ErrorTimeout);

    /// <summary>Called when the player has received the offer and is ready to play.</summary>
    protected abstract void OnAdFinishedContinue();

    /// <summary>Without an ad, the player is still ready to play.</summary>
    protected void AskToContinue()
    {
        if (IsFree)
            OnAdFinishedContinue();
        else
            ContinueButtonLockCursor.Show(this, ContinuePopup, OnAdFinishedContinue, wasBrief: Time.Real - adSince <= BriefAd);
    }

    protected virtual void OnWatchAdClicked()
    {
        (isOver, adSince) = (true, Time.Real);
        if (IsFree)
            OnRewardedAdWatched(RewardedAdResult.RewardUnlocked);
        else
            QBGameControllerBase.AdManager?.RequestRewardedAd(OnRewardedAdWatched, AdContext);
    }

    /// <summary>Continues after an ad that failed or was canceled.</summary>
    protected void GoOnWithout(RewardedAdResult result)
    {
        // Found first, because the click removes the offer from the stack.
        var popups = FindAbove<IModalPopupCreator>();
        ContinueButton.Click();
        if (result != RewardedAdResult.ErrorTimeout)
            popups?.Create(QBGameControllerBase.AdManager!.RewardedAdNotAvailableText, TM._("No Ad Available"));
    }

    /// <summary>Lets the player decide again in the remaining time.</summary>
    protected void Resume() => isOver = false;

    protected override void Update()
    {
        ContinueButton.Interactable = WatchAdButton.Interactable = !IsNew;
        if (isOver || IsHeld)
            return;
        passed += Time.Delta;
        float left = MathF.Max(0, 1 - passed / QBLocalPlayer.ReviveTimeout);
        TimerFill.FillAmount = left;
        TimerText.Value = ((int)(left * QBLocalPlayer.ReviveTimeout)).ToString(CultureInfo.InvariantCulture);
        if (left <= 0)
            Commands.ReviveTimeElapsed();
    }

    protected override void OnDestroy() => commands?.OnReviveTimeElapsed -= ReviveTimeElapsed;

    void ReviveTimeElapsed()
    {
        if (!isOver)
            OnTimeElapsed();
    }
}

/// <summary>Shows the player's last safe position, and lets them continue there.</summary>
public sealed class ReviveUIHandler : ReviveUIHandlerBase
{
    int currentSafePointSelected;

    /// <summary>Shows the position.</summary>
    public required RawImage TargetTexture { get; set; }

    protected override AdContext AdContext => AdContext.Revive;

    static ReviveState State => QBGameControllerBase.SpawnRoleDataMediatorLocal.ReviveState.Value;

    public override void Initialize(Action onContinue)
    {
        base.Initialize(onContinue);
        StatsWrapper.Count("Revive.PopupShown", 1);
        currentSafePointSelected = State.GetSafeGroundedPositions.Count - 1;
        State.SetSafeGroundedDataIndex(currentSafePointSelected);
        if (State.SafeGroundedData is { } spot && QBGameControllerBase.LocalPlayer.PlayAvatar is { } avatar)
            StartRoutine(ShowPlace(spot, avatar));
    }

    /// <summary>Opens the window first: opening it and rendering the image would take too long for one frame.</summary>
    IEnumerator ShowPlace(SafeSpotData spot, QBAvatar avatar)
    {
        TargetTexture.Enabled = false;
        yield return null;
        yield return Wait.EndOfFrame;
        TargetTexture.Texture = ReviveScreenshotGenerator.TakePicture(spot, avatar);
        TargetTexture.Enabled = true;
    }

    protected override void OnWatchAdClicked()
    {
        Commands.MoveBodyToSafeSpot(currentSafePointSelected);
        base.OnWatchAdClicked();
    }

    protected override void OnRewardedAdWatched(RewardedAdResult result)
    {
        StatsWrapper.Count("Revive.WatchedReviveAd", 1);
        if (IsDestroyed)
        {
            // The round ended before the ad.
            NotificationController.PushNotification(TM._("Game ended while you were busy. Restarting from spawn."), null,
                (int)NotificationLifetime.High);
            return;
        }
        if (result != RewardedAdResult.RewardUnlocked)
        {
            GoOnWithout(result);
            return;
        }
        AskToContinue();
    }

    protected override void OnAdFinishedContinue()
    {
        Commands.SpawnAtSafeSpot(currentSafePointSelected);
        FindAbove<IUIStack>()?.Close(Object);
        // The player may have been killed while the menu was open.
        QBGameControllerBase.PlayModeUI?.InLobbyState = false;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        TargetTexture.Texture.OrNull()?.Destroy();
    }
}
