using System.Collections;
using Pavuro.Client.Ads;
using Pavuro.Client.Cameras;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>
/// Lies over everything while an advertisement runs, and silences the game. A brief one stands where the player has just pressed. Sits at
/// the root of a mode's screens.
/// </summary>
public sealed class AdUIWithTimeout : Component, IAdUIManager
{
    SceneObject? shown;
    bool wantsToPop, previousMuteState, isBrief;

    // The scene names these. Both have a ShowingAdsPopup.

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

        // By the next frame whoever wanted it has gone, too.
        IEnumerator End()
        {
            yield return null;
            Close();
        }
    }

    protected override void OnEnable() => SessionState.Set<IAdUIManager>(this);

    /// <summary>What the player has to answer first stays before him.</summary>
    protected override void Update()
    {
        if (wantsToPop && shown.OrNone() is { } popup && FindAbove<IUIStack>() is { } stack && !stack.IsUIElementBlocked(popup))
            stack.Close(popup);
    }
}

/// <summary>If an advertisement takes too long, the player needn't wait for its end.</summary>
public sealed class ShowingAdsPopup : Component
{
    double startTime;

    internal Action? SkipAction { get; set; }

    /// <summary>How long it is expected to take.</summary>
    internal float Seconds { get; set; }

    /// <summary>Leaves it.</summary>
    public required Button Button { get; set; }

    /// <summary>Fills meanwhile, if there is one.</summary>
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
        Progress.OrNone()?.Progress = (float)(Time.Real - startTime) / Seconds;
    }
}
