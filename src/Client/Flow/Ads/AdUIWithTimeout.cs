using System.Collections;
using Pavuro.Client.Ads;
using Pavuro.Client.Cameras;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Covers the screen and mutes the game while an ad runs. Brief ads appear in the position where the player has just pressed a button. Part
/// of the root of a mode's screens.
/// </summary>
public sealed class AdUIWithTimeout : Component, IAdUIManager
{
    SceneObject? shown;
    bool wantsToPop, previousMuteState, isBrief;

    // Set by the scene. Both have a ShowingAdsPopup.

    public required SceneObject ShowingAdPopup { get; set; }

    public required SceneObject BriefAdPopup { get; set; }

    public bool AdShowing => shown != null;

    public bool Show(float? briefSeconds, Action skip, Action gone)
    {
        if (FindAbove<IUIStack>() is not { StackReady: true } stack)
            return false;
        (isBrief, wantsToPop) = (briefSeconds is not null, false);
        shown = (isBrief ? BriefAdPopup : ShowingAdPopup).Copy();
        var popup = shown.Get<ShowingAdsPopup>()!;
        (popup.SkipAction, popup.Seconds) = (skip, briefSeconds ?? 0);
        stack.Push(shown, isBrief ? DeathBar.Option : UIPushOption.InvisibleBlocker, OnPop, UIGroupFlags.Popup);
        (previousMuteState, MainCameraManager.Mute) = (MainCameraManager.Mute, true);
        return true;

        void OnPop()
        {
            shown = null;
            MainCameraManager.Mute = previousMuteState;
            gone();
        }
    }

    public void Close()
    {
        wantsToPop = true;
        Update();
    }

    public void EndBrief()
    {
        if (isBrief)
            StartRoutine(End());

        // By the next frame, the screen that requested the ad has been removed, too.
        IEnumerator End()
        {
            yield return null;
            Close();
        }
    }

    protected override void OnEnable() => SessionState.Set<IAdUIManager>(this);

    /// <summary>Closes the ad, but not while another window above it waits for the player.</summary>
    protected override void Update()
    {
        if (wantsToPop && shown.OrNull() is { } popup && FindAbove<IUIStack>() is { } stack && !stack.IsUIElementBlocked(popup))
            stack.Close(popup);
    }
}

/// <summary>Lets the player skip an ad that takes too long.</summary>
public sealed class ShowingAdsPopup : Component
{
    double startTime;

    internal Action? SkipAction { get; set; }

    /// <summary>The expected duration of the ad.</summary>
    internal float Seconds { get; set; }

    /// <summary>Skips the ad.</summary>
    public required Button Button { get; set; }

    /// <summary>Fills up during the ad.</summary>
    public ProgressBar? Progress { get; set; }

    /// <summary>Seconds until the button appears.</summary>
    public float TimeoutTime { get; set; } = 20;

    public void OnSkip() => SkipAction?.Invoke();

    protected override void OnCreate()
    {
        startTime = Time.Real;
        Button.Object.SetActive(false);
    }

    protected override void Update()
    {
        Button.Object.SetActive(Time.Real - startTime >= TimeoutTime);
        Progress.OrNull()?.Progress = (float)(Time.Real - startTime) / Seconds;
    }
}
