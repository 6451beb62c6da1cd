namespace Pavuro.Client.UI;

/// <summary>
/// Briefly animates a window when it opens and closes. It can already be used while it opens. While it closes, it is only an image that
/// doesn't block the pointer.
/// </summary>
public sealed class WindowMotion : Component
{
    internal const float Seconds = 0.15f;

    const float MinSize = 0.96f;

    CanvasGroup? group;
    float shown;
    bool leaves;

    /// <summary>Disables the window's components and fades it out.</summary>
    public void Leave()
    {
        if (leaves)
            return;
        leaves = true;
        foreach (var part in Object.GetAllBelow<Component>(includeInactive: true))
        {
            if (part == this || part.GetType().Assembly == typeof(Component).Assembly)
                continue;
            // Takes effect in the same frame, so that other screens receive the back key, for example.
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
        float size = MinSize + (1 - MinSize) * part;
        Transform.LocalScale = new(size, size, 1);
    }

    CanvasGroup FindGroup() => group = group.OrNull() ?? Object.GetOrAdd<CanvasGroup>();
}
