namespace Pavuro.Client.UI;

/// <summary>
/// Lets a window come and go within a moment. While it comes it can be used already; what goes is no more than a picture, which
/// stands in nobody's way.
/// </summary>
public sealed class WindowMotion : Component
{
    internal const float Seconds = 0.15f;

    const float Smallest = 0.96f;

    CanvasGroup? group;
    float shown;
    bool leaves;

    /// <summary>The window's parts act no more; its picture fades and is gone.</summary>
    public void Leave()
    {
        if (leaves)
            return;
        leaves = true;
        foreach (var part in Object.GetAllBelow<Component>(includeInactive: true))
        {
            if (part == this || part.GetType().Assembly == typeof(Component).Assembly)
                continue;
            // From this very frame on: the back key is for others, for example.
            part.Enabled = false;
            part.Destroy();
        }
        for (var place = Interface.Selected; place != null; place = place.Parent)
            if (ReferenceEquals(place, Object))
                Interface.Selected = null;
        FindGroup().BlocksPointer = false;
        Object.Destroy(Seconds);
    }

    protected override void OnEnable()
    {
        shown = 0;
        Show();
    }

    protected override void Update()
    {
        float goal = leaves ? 0 : 1;
        if (shown == goal)
            return;
        shown = Math.Clamp(shown + (leaves ? -Time.RealDelta : Time.RealDelta) / Seconds, 0, 1);
        Show();
    }

    void Show()
    {
        float part = 1 - (1 - shown) * (1 - shown);
        FindGroup().Alpha = part;
        float size = Smallest + (1 - Smallest) * part;
        Transform.LocalScale = new(size, size, 1);
    }

    CanvasGroup FindGroup() => group = group.OrNone() ?? Object.GetOrAdd<CanvasGroup>();
}
