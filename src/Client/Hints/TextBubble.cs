using Pavuro.Client.Onboarding;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>
/// Stands beside what it speaks of, on the side of the picture's middle, and never over it. Without such a thing it stays where its
/// template puts it.
/// </summary>
public sealed class TextBubble : Component
{
    const float FadeInSeconds = 0.2f;

    /// <summary>Units between it and the thing, and between it and the edge of the picture.</summary>
    const float Distance = 26, EdgeDistance = 16;

    /// <summary>Things nearer than that to the middle's height have it beside them, not above or below.</summary>
    const float MiddlePart = 0.2f;

    float shown, left = -1;

    // The template names these.

    /// <summary>Points at the thing.</summary>
    public Image? Tail { get; set; }

    public CanvasGroup? Group { get; set; }

    /// <summary>For things above which there are others to be seen.</summary>
    public bool IsBeside { get; set; }

    /// <summary>The hint that it belongs to, for its buttons.</summary>
    public Hint? Hint { get; internal set; }

    /// <summary>Where the thing is on the screen, in pixels; null while it is out of the picture.</summary>
    internal Func<(Vector2 Low, Vector2 High)?>? Target { get; set; }

    public void Complete() => Hint.OrNone()?.Complete();

    /// <summary>The player doesn't want to be taught this. The first time he is asked whether he means it.</summary>
    public void Skip()
    {
        if (Hint.OrNone() is not { } hint)
            return;
        if (FirstTimeEventManager.HasFirstTimeEventOccured(FirstTimeEvent.SkipEvent))
            hint.Complete();
        else
            FindAbove<IModalPopupCreator>()?.Create(TM._("Next time one click is enough."), (isSure, question) =>
            {
                question.Pop();
                if (!isSure)
                    return;
                FirstTimeEventManager.Note(FirstTimeEvent.SkipEvent);
                hint.Complete();
            }, TM._("Skip it?"));
    }

    /// <summary>It acts no more, fades and is gone.</summary>
    internal void Leave(float seconds)
    {
        (left, Hint) = (seconds, null);
        Group!.BlocksPointer = false;
        Object.Destroy(seconds);
    }

    protected override void OnCreate()
    {
        Group!.Alpha = 0;
        Tail!.Object.SetActive(false);
    }

    protected override void LateUpdate()
    {
        bool isInSight = Target is null || Place();
        shown = Math.Clamp(shown + (left < 0 ? Time.Delta / FadeInSeconds : -Time.Delta / left), 0, isInSight ? 1 : 0);
        Group!.Alpha = shown;
    }

    bool Place()
    {
        if (Target!() is not var (low, high))
            return false;
        Rect.Rebuild();
        float unit = Rect.PixelsPerUnit;
        Vector2 picture = new(Screen.Width, Screen.Height), half = (Rect.Max - Rect.Min) * unit / 2, thing = (low + high) / 2;
        var way = picture / 2 - thing;
        bool isBeside = IsBeside || MathF.Abs(way.Y) < picture.Y * MiddlePart;
        var side = isBeside ? new Vector2(way.X < 0 ? -1 : 1, 0) : new(0, way.Y < 0 ? -1 : 1);
        var middle = thing + side * ((high - low) / 2 + half + new Vector2(Distance * unit));
        var edge = half + new Vector2(EdgeDistance * unit);
        middle = Vector2.Clamp(middle, edge, Vector2.Max(edge, picture - edge));
        Transform.Position = new(MathF.Round(middle.X), MathF.Round(middle.Y), 0);

        var reach = Vector2.Max(default, half - new Vector2(Look.Large * unit));
        var along = Vector2.Clamp(thing - middle, -reach, reach);
        Tail!.Object.SetActive(true);
        Tail.Rect.AnchoredPosition = (isBeside ? new Vector2(-side.X * half.X, along.Y) : new(along.X, -side.Y * half.Y)) / unit;
        return true;
    }
}
