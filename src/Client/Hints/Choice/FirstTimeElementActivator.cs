using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>
/// Shows one of a mode's hints at a time: the one with the highest priority that currently makes sense. It can replace another hint, which
/// returns afterwards. No hints are shown during important moments. Part of the root of the screens.
/// </summary>
public sealed class FirstTimeElementActivator : Component, IFirstTimeElementActivator
{
    /// <summary>The pause between two hints, so that the first one has faded out.</summary>
    const float PauseSeconds = 0.5f;

    /// <summary>Checks regularly, because explained objects can become visible without notification.</summary>
    const float LookSeconds = 0.25f;

    readonly OrderedDictionary<FirstTimeEvent, IActivatableFirstTimeUiElement> activatableUiElements = [];
    IActivatableFirstTimeUiElement? shown;
    bool evaluateActivatableElements = true;
    float freeAt, looksAt;

    /// <summary>Has a <see cref="FirstTimeEventSkipPopup"/> component.</summary>
    public required SceneObject FirstTimeSkipPopup { get; set; }

    /// <summary>The visible hint; <see cref="FirstTimeEvent.NoEvent"/> if there is none.</summary>
    public FirstTimeEvent Shown => shown is { IsShowing: true, IsVisible: true } ? shown.FirstTimeEvent : FirstTimeEvent.NoEvent;

    /// <summary>While one of these shows a notification, there are no hints. Set by the scene.</summary>
    public NotificationArea[] Moments { get; set; } = [];

    /// <summary>Whether the player is seeing something important, such as the first star, the last kill or the winner.</summary>
    bool IsGreatMoment => Moments.Any(static area => area.IsShowing) || SessionState.IsInPlay && QBGameControllerBase.Game.IsRoundOver;

    public void RegisterActivatableElement(IActivatableFirstTimeUiElement element)
    {
        activatableUiElements.TryAdd(element.FirstTimeEvent, element);
        evaluateActivatableElements = true;
    }

    public void UnRegisterActivatableElement(IActivatableFirstTimeUiElement element)
    {
        if (activatableUiElements.GetValueOrDefault(element.FirstTimeEvent) == element)
            activatableUiElements.Remove(element.FirstTimeEvent);
        if (shown == element)
            Release();
        evaluateActivatableElements = true;
    }

    public void RequestEvaluateActivatableElements() => evaluateActivatableElements = true;

    public void SkipFirstTimeEvent(FirstTimeEvent toSkip, FirstTimeActivatableElementBase element)
    {
        if (FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.SkipEvent))
        {
            FirstTimeEventManager.Note(toSkip);
            element.Destroy();
            return;
        }
        var question = FirstTimeSkipPopup.Copy();
        question.Get<FirstTimeEventSkipPopup>()!.Initialize(toSkip, element);
        Get<UIStack>()!.Push(question, UIPushOption.Blocking, null, UIGroupFlags.Popup);
    }

    protected override void Start() => Get<UIStack>()!.OnStackChanged += RequestEvaluateActivatableElements;

    protected override void OnDestroy() => Get<UIStack>().OrNull()?.OnStackChanged -= RequestEvaluateActivatableElements;

    protected override void LateUpdate()
    {
        if (SessionState.JoinState != QBJoinState.Playing || !evaluateActivatableElements && Time.Now < looksAt)
            return;
        (evaluateActivatableElements, looksAt) = (false, Time.Now + LookSeconds);
        Evaluate();
    }

    void Evaluate()
    {
        IActivatableFirstTimeUiElement? best = null;
        if (!IsGreatMoment)
            foreach (var element in activatableUiElements.Values)
                if ((best is null || element.Priority > best.Priority)
                    && FirstTimeEventManager.HasFirstTimeEventOccured(element.PrerequisiteEvent) && element.CanShow)
                    best = element;
        if (best == shown && best?.IsShowing != false)
            return;
        if (shown is not null)
            Release();
        if (best is null)
            return;
        if (Time.Now < freeAt)
        {
            evaluateActivatableElements = true;
            return;
        }
        shown = best;
        best.Show();
        QBGameControllerBase.GameEventManager.NotifyFirstTimeEvent(best.FirstTimeEvent);
    }

    void Release()
    {
        if (shown!.IsVisible)
            freeAt = Time.Now + PauseSeconds;
        shown.Hide();
        shown = null;
    }
}

/// <summary>Implemented by a parent of all hints of a mode.</summary>
public interface IFirstTimeElementActivator
{
    /// <summary>If an event has several hints, only the first one is used.</summary>
    void RegisterActivatableElement(IActivatableFirstTimeUiElement element);

    void UnRegisterActivatableElement(IActivatableFirstTimeUiElement element);

    /// <summary>Selects the hint again at the end of this frame, because something has changed.</summary>
    void RequestEvaluateActivatableElements();

    /// <summary>Skips a hint. The first time, the player has to confirm this.</summary>
    void SkipFirstTimeEvent(FirstTimeEvent toSkip, FirstTimeActivatableElementBase element);
}

/// <summary>A hint that can be selected.</summary>
public interface IActivatableFirstTimeUiElement
{
    /// <summary>The event that the hint teaches.</summary>
    FirstTimeEvent FirstTimeEvent { get; }

    /// <summary>If several hints can be shown, the one with the highest priority is selected.</summary>
    int Priority { get; }

    /// <summary>Whether the position for the hint is visible and free.</summary>
    bool CanShow { get; }

    /// <summary>Whether the hint is selected. It may still be waiting for its delay.</summary>
    bool IsShowing { get; }

    /// <summary>Whether the player can see it.</summary>
    bool IsVisible { get; }

    void Show();

    /// <summary>Called if another hint is more important, or a window covers this one.</summary>
    void Hide();

    bool IsRegistered { get; }

    /// <summary>The event that must have happened before.</summary>
    FirstTimeEvent PrerequisiteEvent { get; }
}

/// <summary>Part of an explained object. When it appears, its hint can appear immediately.</summary>
public class FirstTimeRequestActivatableElementsEvaluation : Component
{
    protected override void OnEnable() => FindAbove<IFirstTimeElementActivator>()?.RequestEvaluateActivatableElements();
}
