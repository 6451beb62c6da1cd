using System.Collections;
using Pavuro.Client.Onboarding;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>Handles something that players do for the first time.</summary>
public abstract class FirstTimeEventHandler : Component
{
    /// <summary>Set by the template.</summary>
    public FirstTimeEvent FirstTimeEvent { get; set; } = FirstTimeEvent.NoEvent;
}

/// <summary>
/// Teaches one thing, until the player has done it or has seen the hint for long enough. Part of the screen to which it belongs: it is
/// shown and hidden with that screen, and hidden while a window covers it.
/// </summary>
public abstract class FirstTimeActivatableElementBase : FirstTimeEventHandler, IActivatableFirstTimeUiElement, IFirstTimeEventSkip
{
    IFirstTimeElementActivator? activator;
    Routine? delay;
    SceneObject? cover;
    float lastNews;

    // Set by the template.

    public SoundStyle OnShowSound { get; set; } = SoundStyle.FirstTimeElementShown;

    public FirstTimeEvent PrerequisiteEvent { get; set; } = FirstTimeEvent.NoEvent;

    public int Priority { get; set; }

    /// <summary>Screens can be used in several modes: playtests also use the play screens.</summary>
    public QBGameMode EventAllowedForMode { get; set; } = QBGameMode.Edit;

    public bool EventAllowedInAnyMode { get; set; }

    /// <summary>In seconds, after the hint was selected.</summary>
    public float DelayBeforeShown { get; set; }

    /// <summary>
    /// Minimum seconds since the player has joined or last did something for the first time. Unlike <see cref="DelayBeforeShown"/>, opening
    /// a window doesn't restart it.
    /// </summary>
    public float Pause { get; set; }

    /// <summary>Whether windows above it hide it.</summary>
    public bool CheckForStackBlocking { get; set; } = true;

    public bool IsRegistered { get; private set; }

    public bool IsShowing { get; private set; }

    public bool IsVisible { get; private set; }

    public virtual bool CanShow => IsActiveAndEnabled && Time.Now - lastNews >= Pause && !IsBlocked;

    protected bool IsBlocked => CheckForStackBlocking && (FindAbove<IUIStack>()?.IsUIElementBlocked(Object) != false || IsCovered);

    /// <summary>The object that contains the visible hint.</summary>
    protected virtual SceneObject? Shown => null;

    /// <summary>Whether a menu has opened above the hint. The hint stays hidden until it closes.</summary>
    bool IsCovered
    {
        get
        {
            if (cover.OrNull() is { IsActive: true })
                return true;
            cover = IsVisible && Shown.OrNull() is { } shown ? FindAbove<IUIStack>()!.FindCover(shown) : null;
            return cover != null;
        }
    }

    protected bool IsEventAllowedInMode => EventAllowedInAnyMode || EventAllowedForMode == SessionState.GameMode;

    public void Show()
    {
        IsShowing = true;
        OnActivate();
        delay = StartRoutine(ShowDelay());
    }

    public void Hide()
    {
        delay?.Stop();
        bool wasVisible = IsVisible;
        (delay, IsShowing, IsVisible) = (null, false, false);
        if (wasVisible)
            OnHide();
    }

    /// <summary>Called when the player skips the hint.</summary>
    public void SkipEvent()
    {
        if (IsRegistered)
            activator?.SkipFirstTimeEvent(FirstTimeEvent, this);
        else
            Log.Error("Trying to skip unregistered event. This shouldn't happen.");
    }

    /// <summary>Called when the player has learned it.</summary>
    public void Complete() => FirstTimeEventManager.Note(FirstTimeEvent);

    /// <summary>Called when the hint is selected.</summary>
    protected virtual void OnActivate()
    {
    }

    protected virtual void OnShow()
    {
    }

    protected virtual void OnHide()
    {
    }

    protected virtual void OnFirstTimeState(FirstTimeState state, FirstTimeEvent happened)
    {
        if (happened != FirstTimeEvent.NoEvent || !IsRegistered)
            lastNews = Time.Now;
        if (state.HasFirstTimeEventOccured(FirstTimeEvent))
        {
            UnRegister();
            Destroy();
        }
        else if (!IsRegistered)
        {
            activator = FindAbove<IFirstTimeElementActivator>();
            activator?.RegisterActivatableElement(this);
            IsRegistered = true;
        }
    }

    protected void UnRegister()
    {
        if (!IsRegistered)
            return;
        IsRegistered = false;
        activator?.UnRegisterActivatableElement(this);
    }

    /// <summary>Opens a separate window, with all of the given options.</summary>
    protected void Push(SceneObject window, List<UIPushOption> options, Action? popped, UIGroupFlags group = UIGroupFlags.Popup) =>
        FindAbove<IUIStack>()!.Push(window, options.Aggregate(UIPushOption.None, static (all, option) => all | option), popped, group);

    protected void RequestEvaluation() => activator?.RequestEvaluateActivatableElements();

    protected override void Start()
    {
        if (IsEventAllowedInMode)
            FirstTimeEventManager.SubscribeToFirstTimeState(OnFirstTimeState);
        else
            Destroy();
    }

    /// <summary>The screen was hidden. The hint reappears with it, after the same delay.</summary>
    protected override void OnDisable() => Hide();

    protected override void OnDestroy()
    {
        UnRegister();
        Hide();
        FirstTimeEventManager.UnSubscribeToFirstTimeState(OnFirstTimeState);
    }

    IEnumerator ShowDelay()
    {
        if (DelayBeforeShown > 0)
            yield return Wait.Seconds(DelayBeforeShown);
        IsVisible = true;
        OnShow();
        Styles.PlayUISound(OnShowSound);
    }
}

/// <summary>Implemented by a parent of the hint's buttons.</summary>
public interface IFirstTimeEventSkip
{
    void SkipEvent();
}
