namespace Pavuro.Client.UI;

/// <summary>Keeps all that lies in it off the edges of the screen that the display hides: behind a camera, or in round corners.</summary>
public sealed class SafeArea : Component
{
    /// <summary>Cover the world beyond those edges, if there are any.</summary>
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
/// As large as the whole canvas, although the parent isn't: for what darkens everything from within a <see cref="SafeArea"/>.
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
