using Pavuro.Client.Ads;
using Pavuro.Client.Cameras;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>Lies over everything while an advertisement runs, and silences the game. Sits at the root of a mode's screens.</summary>
public sealed class AdUIWithTimeout : Component, IAdUIManager
{
    SceneObject? shown;
    bool wantsToPop, previousMuteState;

    /// <summary>With a <see cref="ShowingAdsPopup"/>. The scene names it.</summary>
    public SceneObject? ShowingAdPopup { get; set; }

    public bool AdShowing => shown != null;

    public bool Show(Action skip, Action gone)
    {
        if (FindAbove<IUIStack>() is not { StackReady: true } stack)
            return false;
        shown = ShowingAdPopup!.Copy();
        wantsToPop = false;
        shown.Get<ShowingAdsPopup>()!.SkipAction = skip;
        stack.Push(shown, UIPushOption.InvisibleBlocker, OnPop, UIGroupFlags.Popup);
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

    // The template names these.

    /// <summary>Leaves it.</summary>
    public Button? Button { get; set; }

    /// <summary>Seconds until the button appears.</summary>
    public float TimeoutTime { get; set; } = 20;

    public void OnSkip() => SkipAction?.Invoke();

    protected override void OnCreate()
    {
        startTime = Time.Real;
        Button!.Object.SetActive(false);
    }

    protected override void Update() => Button!.Object.SetActive(Time.Real - startTime >= TimeoutTime);
}
