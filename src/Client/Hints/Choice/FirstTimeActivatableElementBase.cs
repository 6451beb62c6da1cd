using System.Collections;
using Pavuro.Client.Onboarding;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>Has to do with one thing that is done for the first time.</summary>
public abstract class FirstTimeEventHandler : Component
{
    /// <summary>The template names it.</summary>
    public FirstTimeEvent FirstTimeEvent { get; set; } = FirstTimeEvent.NoEvent;
}

/// <summary>
/// Teaches one thing, and never again once the player has done it or has seen it long enough. Sits on the screen in which it makes sense:
/// it comes and goes with it, and gives way to whatever window lies over it.
/// </summary>
public abstract class FirstTimeActivatableElementBase : FirstTimeEventHandler, IActivatableFirstTimeUiElement, IFirstTimeEventSkip
{
    IFirstTimeElementActivator? activator;
    Routine? delay;
    SceneObject? cover;

    // The template names these.

    public SoundStyle OnShowSound { get; set; } = SoundStyle.FirstTimeElementShown;

    public FirstTimeEvent PrerequisiteEvent { get; set; } = FirstTimeEvent.NoEvent;

    public int Priority { get; set; }

    /// <summary>Screens can serve more than one: builders who try their world out see those of play, too.</summary>
    public QBGameMode EventAllowedForMode { get; set; } = QBGameMode.Edit;

    public bool EventAllowedInAnyMode { get; set; }

    /// <summary>From its turn on.</summary>
    public float DelayBeforeShown { get; set; }

    /// <summary>Windows over it keep it back.</summary>
    public bool CheckForStackBlocking { get; set; } = true;

    public bool IsRegistered { get; private set; }

    public bool IsShowing { get; private set; }

    public bool IsVisible { get; private set; }

    public virtual bool CanShow => IsActiveAndEnabled && !IsBlocked;

    protected bool IsBlocked => CheckForStackBlocking && (FindAbove<IUIStack>()?.IsUIElementBlocked(Object) != false || IsCovered);

    /// <summary>What the player reads, as long as it is there.</summary>
    protected virtual SceneObject? Shown => null;

    /// <summary>A menu that has opened over it keeps it back until it is closed.</summary>
    bool IsCovered
    {
        get
        {
            if (cover.OrNone() is { IsActive: true })
                return true;
            cover = IsVisible && Shown.OrNone() is { } shown ? FindAbove<IUIStack>()!.FindCover(shown) : null;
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

    /// <summary>For whoever doesn't want to be taught this.</summary>
    public void SkipEvent()
    {
        if (IsRegistered)
            activator?.SkipFirstTimeEvent(FirstTimeEvent, this);
        else
            Log.Error("Trying to skip unregistered event. This shouldn't happen.");
    }

    /// <summary>The player has learnt it.</summary>
    public void Complete() => FirstTimeEventManager.Note(FirstTimeEvent);

    /// <summary>Its turn begins.</summary>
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

    /// <summary>As a window of its own. All of the options hold.</summary>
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

    /// <summary>Its screen has gone: it comes back with it, and waits anew.</summary>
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

/// <summary>Found above the buttons of a hint.</summary>
public interface IFirstTimeEventSkip
{
    void SkipEvent();
}
