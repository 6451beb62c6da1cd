using Pavuro.Client.Onboarding;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>Says something in a bubble, until the player has done it or found it.</summary>
public class BubbleHint : Hint
{
    // The template names these.

    /// <summary>Without it the hint is only a mark, for what the player finds himself.</summary>
    public TextBubble? BubbleTemplate { get; set; }

    /// <summary>
    /// What the bubble speaks of: the first of these that is to be seen. With none at all it speaks of nothing in particular.
    /// </summary>
    public List<SceneObject> Targets { get; set; } = [];

    protected TextBubble? Bubble { get; private set; }

    protected internal override bool CanShow => (Targets.Count == 0 || FindTarget() != null) && base.CanShow;

    protected internal override float SecondsToLeave => 0.5f;

    protected internal override void OnShow()
    {
        // Over everything in the same window, and gone with it.
        var (window, root) = (Object, FindAbove<UIStack>()!.Root);
        while (window.Parent is { } parent && parent != root)
            window = parent;
        Bubble = BubbleTemplate!.Object.Copy(window).Get<TextBubble>()!;
        Bubble.Hint = this;
        if (HasTarget)
            Bubble.Target = FindPlace;
    }

    protected internal override void OnHide()
    {
        Bubble.OrNone()?.Leave(SecondsToLeave);
        Bubble = null;
    }

    protected virtual bool HasTarget => Targets.Count > 0;

    /// <summary>Its lower left and upper right corner on the screen.</summary>
    protected virtual (Vector2 Low, Vector2 High)? FindPlace() =>
        FindTarget().OrNone()?.Get<Rect>() is { } rect ? (rect.ToScreen(rect.Min), rect.ToScreen(rect.Max)) : null;

    SceneObject? FindTarget()
    {
        foreach (var target in Targets)
            if (target != null && target.IsActive)
                return target;
        return null;
    }
}

/// <summary>Goes when it has been read.</summary>
public sealed class TimedHint : BubbleHint
{
    float seen;

    public float Seconds { get; set; } = 3;

    protected internal override void OnStep()
    {
        seen += Time.Delta;
        if (seen >= Seconds)
            Complete();
    }
}

/// <summary>Stays until its button is pressed, by whatever means; who has done that before never sees it.</summary>
public class ButtonHint : BubbleHint
{
    public Button? Button { get; set; }

    protected override void OnCreate() => Button!.Clicked += Complete;
}

/// <summary>Stays until the player has used what it names: each key is ticked off.</summary>
public sealed class KeysHint : BubbleHint
{
    /// <summary>Before that it can't have been read.</summary>
    const float LeastSeconds = 1;

    readonly HashSet<PavuroControls> tried = [];
    float seen, dragged;

    /// <summary>What he has to use, or has to try one of.</summary>
    public List<PavuroControls> Controls { get; set; } = [];

    /// <summary>One of them will do.</summary>
    public bool IsOneEnough { get; set; }

    /// <summary>Pixels that he has to drag the mouse while he holds one of them.</summary>
    public float DragDistance { get; set; }

    protected internal override void OnShow()
    {
        base.OnShow();
        tried.Clear();
        (seen, dragged) = (0, 0);
    }

    protected internal override void OnStep()
    {
        seen += Time.Delta;
        foreach (var control in Controls)
            if (QBInputWrapper.GetBooleanControl(control))
            {
                dragged += Input.PointerMotion.Length();
                if (dragged < DragDistance)
                    continue;
                tried.Add(control);
                Bubble!.Object.GetBelow<HintText>()!.Tick(control);
            }
        if (seen >= LeastSeconds && tried.Count >= (IsOneEnough ? 1 : Controls.Count))
            Complete();
    }
}

/// <summary>Marks what a player does before he is told. Sits on the screen that he opens.</summary>
public sealed class FirstTimeOpened : Component
{
    public FirstTimeEvent FirstTimeEvent { get; set; }

    protected override void OnEnable() => FirstTimeEventManager.Note(FirstTimeEvent);
}

/// <summary>Comes between times, when there is somebody to be met.</summary>
public sealed class PlayersHint : ButtonHint
{
    /// <summary>Guests have no friends.</summary>
    protected internal override bool CanShow => QBGameControllerBase.PlayModeUI is { InLobbyState: true }
        && QBGameControllerBase.Game.QBPlayerContainer is { Count: > 1 } players && players.Values.Any(static player => !player.IsTourist)
        && base.CanShow;
}

/// <summary>Is done as soon as its screen is there: coming here for the first time is worth something.</summary>
public sealed class ArrivalHint : Hint
{
    protected internal override void OnShow() => Complete();
}
