namespace Pavuro.Client.UI;

/// <summary>Where an explanation stands: away from the nearest edges of the screen, or on one side of its place.</summary>
public enum ToolTipSide
{
    Inward,
    Above,
    Left,
}

/// <summary>Found above whatever the pointer rests on: explains it.</summary>
public interface IHandleToolTip
{
    /// <summary>In every frame in which it shall be seen.</summary>
    /// <param name="position">In pixels.</param>
    void SendToolTip(Vector2 position, string text, ToolTipSide side = ToolTipSide.Inward);
}

/// <summary>Explains its object when the pointer has rested on it for a moment.</summary>
public sealed class ToolTip : Component, IPointerEnter, IPointerExit
{
    const float TimeBeforeToolTip = 0.1f;

    string toolTipText = "";
    float pointerEnterTime;
    bool hasEntered;
    Vector2? mousePosOnToolTip;

    /// <summary>Things that stand one below the other have it on their left, so that it covers no neighbour.</summary>
    public bool IsOnLeft { get; set; }

    /// <summary>In English. The template says it.</summary>
    public string Text { get; set; } = TM.N_("Tooltip");

    public void SetText(string text)
    {
        Text = text;
        Translate();
        TM.LanguageChanged(Translate);
    }

    public void OnPointerEnter(PointerEvent e) => (pointerEnterTime, hasEntered) = (Time.Now, true);

    public void OnPointerExit(PointerEvent e) => (pointerEnterTime, hasEntered) = (Time.Now, false);

    protected override void OnCreate() => SetText(Text);

    protected override void OnDisable() => hasEntered = false;

    protected override void Update()
    {
        if (!hasEntered)
            return;
        var pointer = QBInputWrapper.GetPointerPosition();
        var place = new Vector2(pointer.X, pointer.Y);
        hasEntered = Rect.Contains(place);
        if (!hasEntered || Time.Now - pointerEnterTime <= TimeBeforeToolTip)
        {
            mousePosOnToolTip = null;
            return;
        }
        // The object stays in sight.
        mousePosOnToolTip ??= IsOnLeft ? Rect.ToScreen(new(Rect.Min.X - Look.Small, (Rect.Min.Y + Rect.Max.Y) / 2))
            : place with { Y = Rect.ToScreen(place.Y > Screen.Height / 2f ? Rect.Min : Rect.Max).Y };
        FindAbove<IHandleToolTip>()?.SendToolTip(mousePosOnToolTip.Value, toolTipText, IsOnLeft ? ToolTipSide.Left : ToolTipSide.Inward);
    }

    void Translate() => toolTipText = TM._(Text);
}

/// <summary>Shows the explanations of everything below its object, one at a time.</summary>
public sealed class ToolTipController : Component, IHandleToolTip
{
    ToolTipUI? view;
    bool updatedThisFrame;

    /// <summary>With a <see cref="ToolTipUI"/>.</summary>
    public required SceneObject ToolTipTemplate { get; set; }

    public void SendToolTip(Vector2 position, string text, ToolTipSide side = ToolTipSide.Inward)
    {
        if (text.Length == 0)
            return;
        view!.Object.SetActive(true);
        view.Set(position, text, side);
        updatedThisFrame = true;
    }

    protected override void OnCreate() => view = ToolTipTemplate.Copy(Object).Get<ToolTipUI>();

    protected override void LateUpdate()
    {
        if (!updatedThisFrame)
            view!.Object.SetActive(false);
        updatedThisFrame = false;
    }
}

public sealed class ToolTipUI : Component
{
    public required Text ToolTipText { get; set; }

    public void Set(Vector2 screenPosition, string text, ToolTipSide side = ToolTipSide.Inward)
    {
        ToolTipText.Value = text;
        Rect.Pivot = side switch
        {
            ToolTipSide.Above => new(0.5f, 0),
            ToolTipSide.Left => new(1, 0.5f),
            _ => GetPivot(screenPosition),
        };
        float half = side == ToolTipSide.Above ? Rect.Width * Rect.PixelsPerUnit / 2 : 0;
        Transform.Position = new(Math.Clamp(screenPosition.X, half, MathF.Max(half, Screen.Width - half)), screenPosition.Y, 0);
        Object.SiblingIndex = int.MaxValue;
    }

    /// <summary>It opens away from the nearest edges of the screen.</summary>
    public static Vector2 GetPivot(Vector2 screenPosition) =>
        new(screenPosition.X > Screen.Width / 2f ? 1 : 0, screenPosition.Y > Screen.Height / 2f ? 1 : 0);
}
