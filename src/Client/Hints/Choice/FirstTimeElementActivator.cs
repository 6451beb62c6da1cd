using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>
/// Of all hints on the screens of a mode it shows one at a time, the most urgent of those that make sense. A more urgent one takes the
/// place of another, which comes back afterwards, and all of them give way to great moments. Sits at the root of the screens.
/// </summary>
public sealed class FirstTimeElementActivator : Component, IFirstTimeElementActivator
{
    /// <summary>Between two hints, so that the one has faded before the other comes.</summary>
    const float PauseSeconds = 0.5f;

    /// <summary>What a hint speaks of may come into sight without anybody telling.</summary>
    const float LookSeconds = 0.25f;

    readonly OrderedDictionary<FirstTimeEvent, IActivatableFirstTimeUiElement> activatableUiElements = [];
    IActivatableFirstTimeUiElement? shown;
    bool evaluateActivatableElements = true;
    float freeAt, looksAt;

    /// <summary>With a <see cref="FirstTimeEventSkipPopup"/>.</summary>
    public required SceneObject FirstTimeSkipPopup { get; set; }

    /// <summary>What the player reads now; <see cref="FirstTimeEvent.NoEvent"/> for nothing.</summary>
    public FirstTimeEvent Shown => shown is { IsShowing: true, IsVisible: true } ? shown.FirstTimeEvent : FirstTimeEvent.NoEvent;

    /// <summary>While one of these tells something, nothing is taught. The scene names them.</summary>
    public NotificationArea[] Moments { get; set; } = [];

    /// <summary>The first star, the last kill, who has won: that is for the player alone.</summary>
    bool IsGreatMoment => Moments.Any(static area => area.IsShowing) || SessionState.IsPlayed
        && QBGameControllerBase.Game.NetworkGameStateListener.CurrentGameState == QBGameStateType.RoundEnded;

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

    protected override void OnDestroy() => Get<UIStack>().OrNone()?.OnStackChanged -= RequestEvaluateActivatableElements;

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

/// <summary>Found above all hints of a mode.</summary>
public interface IFirstTimeElementActivator
{
    /// <summary>The first one for an event stays.</summary>
    void RegisterActivatableElement(IActivatableFirstTimeUiElement element);

    void UnRegisterActivatableElement(IActivatableFirstTimeUiElement element);

    /// <summary>Something has changed: at the end of this frame it looks which hint makes sense now.</summary>
    void RequestEvaluateActivatableElements();

    /// <summary>The player doesn't want to be taught this. The first time he is asked whether he means it.</summary>
    void SkipFirstTimeEvent(FirstTimeEvent toSkip, FirstTimeActivatableElementBase element);
}

/// <summary>A hint as it is chosen among others.</summary>
public interface IActivatableFirstTimeUiElement
{
    /// <summary>What it teaches.</summary>
    FirstTimeEvent FirstTimeEvent { get; }

    /// <summary>Of two that could be shown, the higher one is.</summary>
    int Priority { get; }

    /// <summary>The place for it is there, and free.</summary>
    bool CanShow { get; }

    /// <summary>It is its turn, though it may still wait a moment.</summary>
    bool IsShowing { get; }

    /// <summary>The player sees it.</summary>
    bool IsVisible { get; }

    void Show();

    /// <summary>Something is more urgent, or lies over it.</summary>
    void Hide();

    bool IsRegistered { get; }

    /// <summary>What he has to have behind him.</summary>
    FirstTimeEvent PrerequisiteEvent { get; }
}

/// <summary>Sits on what hints speak of: they come as soon as it does.</summary>
public class FirstTimeRequestActivatableElementsEvaluation : Component
{
    protected override void OnEnable() => FindAbove<IFirstTimeElementActivator>()?.RequestEvaluateActivatableElements();
}
