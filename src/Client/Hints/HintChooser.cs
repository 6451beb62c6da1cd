using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>Of all hints that could be shown it shows the most urgent, and then none until that one has gone.</summary>
public sealed class HintChooser
{
    readonly List<Hint> hints = [];
    float freeAt;

    public static HintChooser Present => SessionState.Get<HintChooser>();

    public Hint? Shown { get; private set; }

    /// <summary>Something else leads the player for now.</summary>
    public bool IsSilent { get; set; }

    internal void Add(Hint hint) => hints.Add(hint);

    internal void Remove(Hint hint)
    {
        hints.Remove(hint);
        if (Shown == hint)
            Hide();
    }

    internal void Update()
    {
        if (IsSilent)
        {
            if (Shown != null)
                Hide();
            return;
        }
        if (Shown.OrNone() is { } shown)
        {
            // It may have ended with this very step.
            if (!shown.IsDone && shown.CanShow)
                shown.OnStep();
            if (shown.IsDone || !shown.CanShow)
                Hide();
        }
        Hint? next = null;
        foreach (var hint in hints)
            if (hint.IsReady() && (next == null || hint.Priority > next.Priority))
                next = hint;
        if (Shown != null || next == null || Time.Now < freeAt)
            return;
        Shown = next;
        next.OnShow();
        Styles.PlayUISound(next.OnShowSound);
        QBGameControllerBase.GameEventManager.NotifyFirstTimeEvent(next.FirstTimeEvent);
    }

    void Hide()
    {
        freeAt = Time.Now + Shown!.SecondsToLeave;
        Shown.OnHide();
        Shown = null;
    }
}

/// <summary>
/// Teaches one thing, and never again once the player has done it or has seen it long enough. Sits on the screen in which it makes sense:
/// it comes and goes with it, and gives way to whatever window lies over it.
/// </summary>
public abstract class Hint : Component
{
    float waited;

    // The template names these.

    /// <summary>What it teaches.</summary>
    public FirstTimeEvent FirstTimeEvent { get; set; } = FirstTimeEvent.NoEvent;

    /// <summary>What he has to have behind him.</summary>
    public FirstTimeEvent PrerequisiteEvent { get; set; } = FirstTimeEvent.NoEvent;

    /// <summary>Of two that could be shown, the higher one is.</summary>
    public int Priority { get; set; }

    /// <summary>How long it could have been shown before it is.</summary>
    public float DelayBeforeShown { get; set; }

    /// <summary>Where its screen serves more than one: builders who try their world out see those of play, too.</summary>
    public QBGameMode? Mode { get; set; }

    public SoundStyle OnShowSound { get; set; } = SoundStyle.FirstTimeElementShown;

    public bool IsDone => FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent);

    /// <summary>The place for it is there, and free.</summary>
    protected internal virtual bool CanShow =>
        (Mode is null || Mode == SessionState.GameMode) && FindAbove<IUIStack>()?.IsUIElementBlocked(Object) == false;

    /// <summary>The next one waits until nothing of this one is seen any more.</summary>
    protected internal virtual float SecondsToLeave => 0;

    /// <summary>The player has learnt it.</summary>
    public void Complete() => FirstTimeEventManager.Note(FirstTimeEvent);

    protected internal abstract void OnShow();

    /// <summary>In every frame in which it is shown.</summary>
    protected internal virtual void OnStep()
    {
    }

    /// <summary>It is done, or something lies over it: then it comes back.</summary>
    protected internal virtual void OnHide()
    {
    }

    protected override void OnEnable() => HintChooser.Present.Add(this);

    protected override void OnDisable() => HintChooser.Present.Remove(this);

    internal bool IsReady()
    {
        bool isMeant = FirstTimeEventManager.State is { } state && !state.HasFirstTimeEventOccured(FirstTimeEvent)
            && state.HasFirstTimeEventOccured(PrerequisiteEvent) && CanShow;
        waited = isMeant ? waited + Time.Delta : 0;
        return isMeant && waited >= DelayBeforeShown;
    }
}
