using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Hints;

/// <summary>Shows a text bubble next to the object that it explains, without covering it.</summary>
public abstract class FirstTimeActivatablePointer : FirstTimeActivatableElementBase
{
    /// <summary>
    /// Objects close to the center's height have the bubble beside them, not above or below. A fraction of the screen's height.
    /// </summary>
    const float MiddlePart = 0.2f;

    /// <summary>Units between the object and the bubble's tail.</summary>
    const float Distance = 8;

    TextBubbleController? bubbles;
    int bubbleId = -1;

    // Set by the template.

    /// <summary>The object that the bubble explains.</summary>
    public SceneObject? PointToTransform { get; set; }

    /// <summary>The direction from the tail to the object. By default, the bubble is on the side of the screen's center.</summary>
    public Vector2 PointerBodyDirectionOffset { get; set; }

    /// <summary>Templates, from top to bottom.</summary>
    public List<SceneObject> BubbleContent { get; set; } = [];

    public float BubbleLifetimeWhileShown { get; set; } = float.MaxValue;

    /// <summary>Contains a button.</summary>
    public SceneObject? SkipElement { get; set; }

    public bool SkipAllowed { get; set; } = true;

    public override bool CanShow => FindPlace() is not null && base.CanShow;

    protected override SceneObject? Shown => bubbleId >= 0 ? bubbles.OrNull()?.Find(bubbleId) : null;

    protected override void OnShow() => CreateBubble();

    protected override void OnHide() => Clear();

    protected override void LateUpdate()
    {
        if (bubbleId >= 0 && FindPlace() is var (low, high))
        {
            var (tail, center) = PlaceTail(low, high);
            bubbles!.UpdatePosition(bubbleId, tail, center);
        }
    }

    /// <summary>The lower left and upper right corner of the object on the screen. Null if it isn't visible.</summary>
    protected virtual (Vector2 Low, Vector2 High)? FindPlace() =>
        FindTarget().OrNull() is { IsActive: true } target && target.Get<Rect>() is { } rect
            ? (rect.ToScreen(rect.Min), rect.ToScreen(rect.Max)) : null;

    protected virtual SceneObject? FindTarget() => PointToTransform;

    protected void CreateBubble()
    {
        // A child of the outermost window, so that it is above everything in the window and closes with it.
        var (window, root) = (Object, FindAbove<UIStack>()!.Root);
        while (window.Parent is { } parent && parent != root)
            window = parent;
        var (low, high) = FindPlace() ?? default;
        Interface.Rebuild();
        var (tail, center) = PlaceTail(low, high);
        bubbles = FindAbove<TextBubbleController>()!;
        bubbleId = bubbles.ShowBubble2D(tail, center, BubbleLifetimeWhileShown, BubbleContent, window);
        if (SkipAllowed && SkipElement.OrNull() is { } template)
            AddButton(bubbles, bubbleId, template.Copy());
    }

    /// <summary>By default a button that skips the hint.</summary>
    protected virtual void AddButton(TextBubbleController bubbles, int id, SceneObject button)
    {
        button.GetBelow<Button>()!.Clicked += SkipEvent;
        bubbles.AddFirstElement(id, button);
    }

    protected void Clear()
    {
        if (bubbleId < 0 || bubbles == null)
            return;
        // Hidden bubbles don't fade.
        if (bubbles.IsActiveAndEnabled)
            bubbles.ClearBubblesWithId(bubbleId);
        else
            bubbles.ClearBubblesOfTypeImmediately(bubbleId);
        bubbleId = -1;
    }

    (Vector2 Tail, Vector2 Center) PlaceTail(Vector2 low, Vector2 high)
    {
        var (picture, thing) = (new Vector2(Screen.Width, Screen.Height), (low + high) / 2);
        var way = PointerBodyDirectionOffset == default ? picture / 2 - thing : -PointerBodyDirectionOffset;
        bool isBeside = PointerBodyDirectionOffset == default ? MathF.Abs(way.Y) < picture.Y * MiddlePart : way.X != 0;
        var side = isBeside ? new Vector2(way.X < 0 ? -1 : 1, 0) : new(0, way.Y < 0 ? -1 : 1);
        var half = (high - low) / 2 + new Vector2(Distance * FindAbove<Canvas>()!.Object.Get<Rect>()!.PixelsPerUnit);
        var tail = thing + side * half;
        // Calculated from a point next to the object, so that long objects have the bubble on the same side.
        return (tail, (tail - side) * 2);
    }
}

/// <summary>Stays until the given button is pressed.</summary>
public class FirstTimeActivatableButtonPointer : FirstTimeActivatablePointer
{
    public Button? Button { get; set; }

    /// <summary>For buttons in the editor that only tell other builders to ask the owner.</summary>
    public bool IsForOwner { get; set; }

    /// <summary>Some buttons can only be used by the game's owner, or only at certain moments.</summary>
    public override bool CanShow => Button!.IsInteractable
        && (!IsForOwner || QBGameControllerBase.LocalPlayer.PlanetOwnership == PlanetOwnershipType.Owner) && base.CanShow;

    protected override void OnShow()
    {
        base.OnShow();
        Button!.Clicked += OnShown;
    }

    protected override void OnHide()
    {
        Button.OrNull()?.Clicked -= OnShown;
        base.OnHide();
    }

    /// <summary>Called when the button was pressed.</summary>
    protected virtual void OnShown() => Complete();
}

/// <summary>Also contains a button of its own, with which players confirm that they understood the hint.</summary>
public class FirstTimeActivatableGotItPointer : FirstTimeActivatableButtonPointer
{
    protected override void AddButton(TextBubbleController bubbles, int id, SceneObject button)
    {
        button.GetBelow<Button>()!.Clicked += OnShown;
        bubbles.AddElement(id, button);
    }
}
