namespace Pavuro.Client.UI;

/// <summary>
/// Stays in sight while a bar (<see cref="UIPushOption.AtOnce"/>) hides the window in which this lies: as long as that lasts it lies at the
/// bottom of the stack.
/// </summary>
public sealed class StaysBesideBars : Component
{
    UIStack? stack;
    SceneObject home = null!;
    int place;

    protected override void Start()
    {
        (stack, home) = (FindAbove<UIStack>()!, Object.Parent!);
        stack.OnStackChanged += Follow;
    }

    protected override void OnDestroy() => stack.OrNone()?.OnStackChanged -= Follow;

    void Follow()
    {
        bool isAway = !ReferenceEquals(Object.Parent, home), hasBar = stack!.HasBar && !home.ActiveSelf;
        if (hasBar == isAway || home == null)
            return;
        if (hasBar)
            place = Object.SiblingIndex;
        Object.SetParent(hasBar ? stack.Bottom : home, keepWorldPose: false, siblingIndex: hasBar ? -1 : place);
    }
}
