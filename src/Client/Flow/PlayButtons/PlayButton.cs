using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Leads from a menu into play. While the player has to wait, it shows for how long.</summary>
public abstract class PlayButtonBase : Component
{
    // The template fills these in.

    /// <summary>A ring that empties.</summary>
    public Image? CountdownFill { get; set; }

    /// <summary>The window that it lies in closes.</summary>
    public bool ShouldPop { get; set; }

    /// <summary>What waits to be collected goes along.</summary>
    protected virtual void StartPlaying()
    {
        RewardTracker.Collect();
        LeaveLobby();
        if (ShouldPop)
            FindAbove<IUIStack>()?.Close(Object);
    }

    /// <summary>Locking the cursor is playing.</summary>
    protected virtual void LeaveLobby() => QBGameControllerDesktop.LockCursorManager?.CursorLock = true;

    /// <summary>In every frame in which there is nothing to wait for.</summary>
    protected virtual void OnCountDownEnd()
    {
    }

    protected override void Update()
    {
        float? left = PlayWait.Left;
        CountdownFill!.Object.SetActive(left is not null);
        if (left is { } share)
            CountdownFill.FillAmount = share;
        else
            OnCountDownEnd();
    }
}

/// <summary>Whoever presses it too early plays as soon as he may.</summary>
public class PlayButton : PlayButtonBase
{
    /// <summary>The screen around it decides what follows, when it is asked to.</summary>
    public event Action? OnPlayButtonPressed;

    // The template fills these in.

    public Button? Button { get; set; }

    /// <summary>A press is left to <see cref="OnPlayButtonPressed"/>.</summary>
    public bool ShouldConfirmPlay { get; set; }

    /// <summary>Says that an advertisement follows.</summary>
    public AdSign? AdSign { get; set; }

    /// <summary>With a <see cref="ContinueButtonLockCursor"/>, for whoever has just seen an advertisement.</summary>
    public SceneObject? ContinueButtonTemplate { get; set; }

    public void Play()
    {
        if (HandlePlayAvailable())
            return;
        if (MayBeInvited && FindAbove<DeathPromotionController>() is { } promotions)
            promotions.TryShowPromotion(this, OnPromotionShown);
        else
            StartPlaying();
    }

    public void ConfirmPlay()
    {
        if (OnPlayButtonPressed is { } decide && !HandlePlayAvailable())
            decide();
    }

    /// <summary>Others than guests are only on their way back from death.</summary>
    protected virtual bool MayBeInvited => QBGameControllerBase.IsTouristSession && QBClientSettings.ShowTouristPromotion;

    /// <summary>True when the player has to wait. The button remembers that he wants to play.</summary>
    protected virtual bool HandlePlayAvailable()
    {
        if (PlayWait.Left is null)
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
        AdSign.OrNone()?.Show(PlayWait.Left is null && MayBeInvited && FindAbove<DeathPromotionController>() is { IsAdNext: true });
    }

    protected override void OnEnable() => Button!.Interactable = true;

    void OnPromotionShown(bool isShown, bool withAd)
    {
        if (isShown && withAd && ContinueButtonTemplate.OrNone() is { } template)
            ContinueButtonLockCursor.Show(this, template, HandlePlayPress);
        else
            HandlePlayPress();
    }

    /// <summary>The round may have ended meanwhile.</summary>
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

/// <summary>For fingers, which need no cursor.</summary>
public class PlayButtonMobile : PlayButton
{
    protected override bool MayBeInvited => true;

    protected override void LeaveLobby() => QBGameControllerBase.PlayModeUI!.InLobbyState = false;
}

/// <summary>Below the explanation of a game: everybody begins it as what he usually is.</summary>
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
