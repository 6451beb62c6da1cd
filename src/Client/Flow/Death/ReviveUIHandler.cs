using System.Collections;
using System.Globalization;
using Pavuro.Client.Ads;
using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>For some seconds offers somebody who died something for watching an advertisement.</summary>
public abstract class ReviveUIHandlerBase : DeathBar
{
    AvatarCommandsPlayModeManager? commands;
    float passed;
    double adSince;
    bool isOver;

    /// <summary>Goes on without it.</summary>
    public required Button ContinueButton { get; set; }

    public required Button WatchAdButton { get; set; }

    /// <summary>On that button.</summary>
    public required AdSign AdSign { get; set; }

    public required Image TimerFill { get; set; }

    public required Text TimerText { get; set; }

    /// <summary>With a <see cref="ContinueButtonLockCursor"/>.</summary>
    public required SceneObject ContinuePopup { get; set; }

    /// <summary>Seconds of an advertisement during which nobody looks elsewhere.</summary>
    public float BriefAd { get; set; } = 3;

    protected AvatarCommandsPlayModeManager Commands => commands ??= QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode;

    protected abstract AdContext AdContext { get; }

    /// <summary>Builders who try their world out needn't earn anything.</summary>
    static bool IsFree => QBGameControllerBase.EditModeUI is not null;

    /// <param name="onContinue">The player goes on without it.</param>
    public virtual void Initialize(Action onContinue)
    {
        ContinueButton.Clicked += () => isOver = true;
        ContinueButton.Clicked += onContinue;
        WatchAdButton.Clicked += OnWatchAdClicked;
        AdSign.Show(isAdNext: !IsFree);
        Commands.OnReviveTimeElapsed += ReviveTimeElapsed;
    }

    protected abstract void OnRewardedAdWatched(RewardedAdResult result);

    /// <summary>He has let the time pass.</summary>
    protected virtual void OnTimeElapsed() => OnRewardedAdWatched(RewardedAdResult.ErrorTimeout);

    /// <summary>He has what was offered, and is ready to play.</summary>
    protected abstract void OnAdFinishedContinue();

    /// <summary>Whoever has seen no advertisement is in the middle of play still.</summary>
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

    /// <summary>For everything that didn't come to a good end.</summary>
    protected void GoOnWithout(RewardedAdResult result)
    {
        // The offer leaves the stack with that.
        var popups = FindAbove<IModalPopupCreator>();
        ContinueButton.Click();
        if (result != RewardedAdResult.ErrorTimeout)
            popups?.Create(QBGameControllerBase.AdManager!.RewardedAdNotAvailableText, TM._("No Ad Available"));
    }

    /// <summary>He can still decide, in the time that he has left.</summary>
    protected void Resume() => isOver = false;

    protected override void Update()
    {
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

/// <summary>Shows the last safe place where the player stood, and lets him go on from there.</summary>
public sealed class ReviveUIHandler : ReviveUIHandlerBase
{
    int currentSafePointSelected;

    /// <summary>Shows the place.</summary>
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

    /// <summary>The window opens first: opening it and drawing the place would be too much for one frame.</summary>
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
        if (IsGone)
        {
            // The round was over before the advertisement.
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
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        TargetTexture.Texture.OrNone()?.Destroy();
    }
}
