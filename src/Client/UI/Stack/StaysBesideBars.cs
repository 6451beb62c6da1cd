namespace Pavuro.Client.UI;

/// <summary>
/// Stays visible while a bar (<see cref="UIPushOption.AtOnce"/>) hides the window that contains it, by moving to the bottom of the stack
/// for that time.
/// </summary>
public sealed class StaysBesideBars : Component
{
    UIStack? stack;
    SceneObject home = null!;
    int place;

    protected override void Start()
    {
        (stack, home) = (FindAbove<UIStack>()!, Object.Parent!);
        stack.OnBarOpening += KeepFocus;
        stack.OnStackChanged += Follow;
    }

    protected override void OnDestroy()
    {
        stack.OrNull()?.OnBarOpening -= KeepFocus;
        stack.OrNull()?.OnStackChanged -= Follow;
    }

    /// <summary>Moves before its window is hidden if the player is typing, because hidden text fields lose the keyboard focus.</summary>
    void KeepFocus()
    {
        if (Interface.IsChosenWithin(Object))
            Follow();
    }

    void Follow()
    {
        bool isAway = !ReferenceEquals(Object.Parent, home), hasBar = stack!.HasBar;
        if (hasBar == isAway || home == null)
            return;
        if (hasBar)
            place = Object.SiblingIndex;
        Object.SetParent(hasBar ? stack.Bottom : home, keepWorldPose: false, siblingIndex: hasBar ? -1 : place);
    }
}
