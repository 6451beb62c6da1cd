namespace Pavuro.Client.Hints;

/// <summary>
/// Creates and removes a mode's text bubbles, each with an id. Positions are in screen pixels. Part of the root of the screens.
/// </summary>
public sealed class TextBubbleController : Component
{
    readonly Dictionary<int, BubbleTracker> textBubbles = [];
    int currentBubbleId;

    // Set by the scene.

    /// <summary>Seconds to fade out.</summary>
    public float BubbleLifeTime { get; set; } = 2;

    public float BubbleFadeIn { get; set; } = 0.2f;

    /// <summary>Has a <see cref="TextBubble"/> component.</summary>
    public required SceneObject TextBubbleTemplate { get; set; }

    /// <summary>For bubbles that only contain text. Has a <see cref="Text"/> component.</summary>
    public required SceneObject TextTemplate { get; set; }

    /// <param name="anchoredPosition">Where the tail ends.</param>
    /// <param name="targetCenterPoint">Twice the coordinates of the point from which the bubble is moved away.</param>
    /// <param name="lifetime">In seconds.</param>
    /// <param name="content">Templates, from top to bottom.</param>
    /// <param name="parent">The bubble is removed together with this object.</param>
    /// <returns>The id of the bubble.</returns>
    public int ShowBubble2D(Vector2 anchoredPosition, Vector2 targetCenterPoint, float lifetime, IEnumerable<SceneObject> content,
        SceneObject? parent)
    {
        int id = currentBubbleId++;
        var bubble = TextBubbleTemplate.Copy(parent ?? Object).Get<TextBubble>()!;
        foreach (var template in content)
            bubble.Add(template.Copy());
        bubble.Controller = this;
        bubble.Initialize(targetCenterPoint, id);
        bubble.Position = anchoredPosition;
        bubble.SetTransparancy(0);
        textBubbles[id] = new() { Bubble = bubble, TimeToLive = lifetime };
        return id;
    }

    /// <summary>Shows a bubble at a position in the world.</summary>
    /// <param name="screenOffset">The distance between the position and the tail, toward the center of the screen.</param>
    public int ShowBubble3D(Vector3 worldPosition, float lifetime, IEnumerable<SceneObject> content, SceneObject? parent,
        Vector2 screenOffset)
    {
        var (tail, place) = Project(worldPosition, screenOffset);
        return ShowBubble2D(tail, new Vector2(place.X, place.Y) * 2, lifetime, content, parent);
    }

    /// <param name="text">Translated.</param>
    public int ShowBubble3D(Vector3 worldPosition, string text, float lifetime, SceneObject? parent)
    {
        int id = ShowBubble3D(worldPosition, lifetime, [TextTemplate], parent, new(0.1f));
        textBubbles[id].Bubble.Object.GetBelow<Text>()!.Value = text;
        return id;
    }

    /// <summary>The bubble's content. Null if it was removed.</summary>
    public SceneObject? Find(int id) => textBubbles.GetValueOrDefault(id)?.Bubble.Bubble;

    public void UpdatePosition(int id, Vector2 anchoredPosition, Vector2 targetCenterPoint)
    {
        var bubble = textBubbles[id].Bubble;
        bubble.Initialize(targetCenterPoint, id);
        bubble.Position = anchoredPosition;
    }

    /// <summary>If the position is behind the camera, the bubble stays where it is.</summary>
    public void UpdatePosition3D(int id, Vector3 worldPosition, Vector2 screenOffset)
    {
        var (tail, place) = Project(worldPosition, screenOffset);
        if (place.Z > 0)
            UpdatePosition(id, tail, new Vector2(place.X, place.Y) * 2);
    }

    /// <param name="content">Templates.</param>
    public void UpdateContent(int id, IEnumerable<SceneObject> content)
    {
        var bubble = textBubbles[id].Bubble;
        bubble.ClearContent();
        foreach (var template in content)
            bubble.Add(template.Copy());
    }

    /// <param name="element">Not a template: the bubble owns this object from now on.</param>
    public void AddFirstElement(int id, SceneObject element)
    {
        AddElement(id, element);
        element.SiblingIndex = 0;
    }

    /// <inheritdoc cref="AddFirstElement"/>
    public void AddElement(int id, SceneObject element) => textBubbles[id].Bubble.Add(element);

    /// <summary>Fades the bubble out. Does nothing if it was already removed.</summary>
    public void ClearBubblesWithId(int id)
    {
        if (!textBubbles.TryGetValue(id, out var tracker))
            return;
        tracker.TimeToLive = BubbleLifeTime;
        tracker.Bubble.Freeze();
    }

    public void ClearBubblesOfTypeImmediately(int id)
    {
        if (!textBubbles.Remove(id, out var tracker))
            return;
        tracker.Bubble.OnRemoved();
        tracker.Bubble.Object.Destroy();
    }

    protected override void Update()
    {
        foreach (var (id, tracker) in textBubbles)
        {
            tracker.CurrentLifeTime += Time.Delta;
            tracker.TimeToLive -= Time.Delta;
            tracker.Bubble.SetTransparancy(tracker.CurrentLifeTime <= BubbleFadeIn ? tracker.CurrentLifeTime / BubbleFadeIn
                : tracker.TimeToLive / BubbleLifeTime);
            if (tracker.TimeToLive <= 0)
                ClearBubblesOfTypeImmediately(id);
        }
    }

    static (Vector2 Tail, Vector3 Place) Project(Vector3 worldPosition, Vector2 screenOffset)
    {
        var place = Camera.Main!.WorldToScreen(worldPosition);
        var way = new Vector2(Screen.Width / 2f - place.X, Screen.Height / 2f - place.Y);
        var offset = MathF.Abs(way.X) > MathF.Abs(way.Y) ? new Vector2(screenOffset.X * (way.X < 0 ? -1 : 1), 0)
            : new(0, screenOffset.Y * (way.Y < 0 ? -1 : 1));
        return (new Vector2(place.X, place.Y) + offset, place);
    }

    sealed class BubbleTracker
    {
        public required TextBubble Bubble { get; init; }

        /// <summary>Seconds left.</summary>
        public float TimeToLive { get; set; }

        /// <summary>Seconds since it was shown.</summary>
        public float CurrentLifeTime { get; set; }
    }
}
