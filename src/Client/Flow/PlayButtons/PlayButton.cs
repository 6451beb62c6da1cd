using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Leads from a menu into play. While the player has to wait, it shows the remaining time.</summary>
public abstract class PlayButtonBase : Component
{
    // Set by the template.

    /// <summary>A ring that empties.</summary>
    public Image? CountdownFill { get; set; }

    /// <summary>Whether the window that contains the button closes.</summary>
    public bool ShouldPop { get; set; }

    /// <summary>Also collects pending rewards.</summary>
    protected virtual void StartPlaying()
    {
        RewardTracker.Collect();
        LeaveLobby();
        if (ShouldPop)
            FindAbove<IUIStack>()?.Close(Object);
    }

    /// <summary>Locking the cursor starts play.</summary>
    protected virtual void LeaveLobby() => QBGameControllerDesktop.LockCursorManager?.CursorLock = true;

    /// <summary>Called every frame, unless the player has to wait.</summary>
    protected virtual void OnCountDownEnd()
    {
    }

    protected override void Update()
    {
        float? left = PlayWait.LeftInMenu;
        CountdownFill!.Object.SetActive(left is not null);
        if (left is { } share)
            CountdownFill.FillAmount = share;
        else
            OnCountDownEnd();
    }
}

/// <summary>If the player presses it too early, play starts as soon as possible.</summary>
public class PlayButton : PlayButtonBase
{
    /// <summary>If <see cref="ShouldConfirmPlay"/> is set, the surrounding screen decides what happens next.</summary>
    public event Action? OnPlayButtonPressed;

    // Set by the template.

    public Button? Button { get; set; }

    /// <summary>Whether a press only raises <see cref="OnPlayButtonPressed"/>.</summary>
    public bool ShouldConfirmPlay { get; set; }

    /// <summary>Shows whether an ad comes first.</summary>
    public AdLabel? AdSign { get; set; }

    /// <summary>Has a <see cref="ContinueButtonLockCursor"/> component. Shown after an ad.</summary>
    public SceneObject? ContinueButtonTemplate { get; set; }

    public void Play()
    {
        if (HandlePlayAvailable())
            return;
        if (PlayWait.Left is null && MayBeInvited && FindAbove<DeathPromotionController>() is { } promotions)
            promotions.TryShowPromotion(this, OnPromotionShown);
        else
            StartPlaying();
    }

    public void ConfirmPlay()
    {
        if (OnPlayButtonPressed is { } decide && !HandlePlayAvailable())
            decide();
    }

    /// <summary>Players with an account only see promotions when they return from death.</summary>
    protected virtual bool MayBeInvited => QBGameControllerBase.IsTouristSession && QBClientSettings.ShowTouristPromotion;

    /// <summary>Returns whether the player has to wait. If so, the button remembers that it was pressed.</summary>
    protected virtual bool HandlePlayAvailable()
    {
        if (PlayWait.LeftInMenu is null)
            return false;
        Button!.Interactable = false;
        return true;
    }

    protected override void OnCountDownEnd()
    {
        if (Button!.Interactable)
            return;
        Button.Interactable = true;
        Press();
    }

    protected override void OnCreate() => Button!.Clicked += Press;

    protected override void Update()
    {
        base.Update();
        AdSign.OrNull()?.Show(PlayWait.Left is null && MayBeInvited && FindAbove<DeathPromotionController>() is { IsAdNext: true });
    }

    protected override void OnEnable() => Button!.Interactable = true;

    void OnPromotionShown(bool isShown, bool withAd)
    {
        if (isShown && withAd && ContinueButtonTemplate.OrNull() is { } template)
            ContinueButtonLockCursor.Show(this, template, HandlePlayPress);
        else
            HandlePlayPress();
    }

    /// <summary>Waits if the round has ended meanwhile.</summary>
    void HandlePlayPress()
    {
        if (!HandlePlayAvailable())
            StartPlaying();
    }

    void Press()
    {
        if (ShouldConfirmPlay)
            ConfirmPlay();
        else
            Play();
    }
}

/// <summary>For touch screens, which have no cursor.</summary>
public class PlayButtonMobile : PlayButton
{
    protected override bool MayBeInvited => true;

    protected override void LeaveLobby() => QBGameControllerBase.PlayModeUI!.InLobbyState = false;
}

/// <summary>The play button of the briefing. All players start with their default avatar.</summary>
public sealed class BriefingPlayButton : PlayButton
{
    protected override void StartPlaying()
    {
        BecomeUsual();
        base.StartPlaying();
    }

    internal static void BecomeUsual()
    {
        var player = QBGameControllerBase.LocalPlayer;
        if (player.WoId != player.DefaultSpawnRoleId)
            player.SetActiveSpawnRole(player.DefaultSpawnRoleId);
    }
}

public sealed class BriefingPlayButtonMobile : PlayButtonMobile
{
    protected override void StartPlaying()
    {
        BriefingPlayButton.BecomeUsual();
        base.StartPlaying();
    }
}
