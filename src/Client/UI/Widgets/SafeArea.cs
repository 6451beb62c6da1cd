namespace Pavuro.Client.UI;

/// <summary>Keeps its content away from screen edges that are hidden by a camera notch or round corners.</summary>
public sealed class SafeArea : Component
{
    /// <summary>Cover the world beyond these edges, if there are any.</summary>
    public required SceneObject BlackBars { get; set; }

    protected override void Update()
    {
        var (rect, (min, max)) = (Get<Rect>()!, Screen.SafeArea);
        if (rect.AnchorMin == min && rect.AnchorMax == max)
            return;
        (rect.AnchorMin, rect.AnchorMax) = (min, max);
        BlackBars.SetActive(min != Vector2.Zero || max != Vector2.One);
    }
}

/// <summary>
/// Has the size of the whole canvas even if its parent is smaller. Used for elements in a <see cref="SafeArea"/> that darken the whole
/// screen.
/// </summary>
public sealed class ScaleToCanvasSize : Component
{
    protected override void LateUpdate()
    {
        var (rect, canvas) = (Get<Rect>()!, Object.Root.Get<Rect>()!);
        rect.Size = canvas.Size;
        rect.Transform.Position = new(canvas.ToScreen((canvas.Min + canvas.Max) / 2), 0);
    }
}
