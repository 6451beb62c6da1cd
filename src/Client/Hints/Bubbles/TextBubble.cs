namespace Pavuro.Client.Hints;

/// <summary>Shows content, with a tail that points at the explained object. Always stays on the screen.</summary>
public sealed class TextBubble : Component
{
    /// <summary>Units between the bubble and the edge of the screen.</summary>
    const float EdgeDistance = 16;

    readonly List<SceneObject> content = [];
    Vector2 position, centerPoint;
    int bubbleId = -1;

    /// <summary>The parent of the content.</summary>
    public required SceneObject Bubble { get; set; }

    /// <summary>Half of it is outside the bubble.</summary>
    public required Image Tail { get; set; }

    public required CanvasGroup FadeGroup { get; set; }

    /// <summary>The end of the tail, in screen pixels.</summary>
    public Vector2 Position
    {
        get => position;
        set
        {
            position = value;
            Place();
        }
    }

    public Rect BubbleTransform => Bubble.Get<Rect>()!;

    internal TextBubbleController? Controller { get; set; }

    /// <inheritdoc cref="TextBubbleController.ShowBubble2D"/>
    public void Initialize(Vector2 centerPoint, int id) => (this.centerPoint, bubbleId) = (centerPoint, id);

    public void SetTransparancy(float alpha) => FadeGroup.Alpha = Math.Clamp(alpha, 0, 1);

    /// <summary>Adds an element at the end. The bubble then owns it.</summary>
    public void Add(SceneObject element)
    {
        content.Add(element);
        element.SetParent(Bubble, keepWorldPose: false);
    }

    public void ClearContent()
    {
        foreach (var element in content)
            element.OrNull()?.Destroy();
        content.Clear();
    }

    /// <summary>Disables clicks while the bubble fades.</summary>
    internal void Freeze() => FadeGroup.BlocksPointer = false;

    internal void OnRemoved() => bubbleId = -1;

    /// <summary>The bubble's size may have changed.</summary>
    protected override void LateUpdate() => Place();

    protected override void OnDestroy()
    {
        if (bubbleId >= 0)
            Controller.OrNull()?.ClearBubblesOfTypeImmediately(bubbleId);
    }

    void Place()
    {
        Rect.Rebuild();
        float unit = Rect.PixelsPerUnit;
        Vector2 picture = new(Screen.Width, Screen.Height), half = (Rect.Max - Rect.Min) * unit / 2, way = position - centerPoint / 2;
        float tail = Tail.Rect.Height * unit * MathF.Sqrt(0.5f);
        bool isBeside = MathF.Abs(way.X) > MathF.Abs(way.Y);
        var side = isBeside ? new Vector2(way.X < 0 ? -1 : 1, 0) : new(0, way.Y < 0 ? -1 : 1);
        var edge = half + new Vector2(EdgeDistance * unit);
        var middle = Vector2.Clamp(position + side * (half + new Vector2(tail)), edge, Vector2.Max(edge, picture - edge));
        Transform.Position = new(MathF.Round(middle.X), MathF.Round(middle.Y), 0);

        var reach = Vector2.Max(default, half - new Vector2(Look.Large * unit));
        var along = Vector2.Clamp(position - middle, -reach, reach);
        Tail.Rect.AnchoredPosition = (isBeside ? new Vector2(-side.X * half.X, along.Y) : new(along.X, -side.Y * half.Y)) / unit;
    }
}
