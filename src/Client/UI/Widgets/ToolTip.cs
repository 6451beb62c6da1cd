namespace Pavuro.Client.UI;

/// <summary>The position of a tooltip: away from the nearest screen edges, or on one side of its target.</summary>
public enum ToolTipSide
{
    Inward,
    Above,
    Left,
}

/// <summary>Found above elements with a tooltip: shows it.</summary>
public interface IHandleToolTip
{
    /// <summary>Call this in every frame in which the tooltip should be visible.</summary>
    /// <param name="position">In pixels.</param>
    void SendToolTip(Vector2 position, string text, ToolTipSide side = ToolTipSide.Inward);
}

/// <summary>Shows a tooltip when the pointer has been over its object for a moment.</summary>
public sealed class ToolTip : Component, IPointerEnter, IPointerExit
{
    const float TimeBeforeToolTip = 0.1f;

    string toolTipText = "";
    float pointerEnterTime;
    bool hasEntered;
    Vector2? mousePosOnToolTip;

    /// <summary>Places the tooltip on the left, so that it doesn't cover elements above or below.</summary>
    public bool IsOnLeft { get; set; }

    /// <summary>In English. Set by the template.</summary>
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
        // Keeps the object itself visible.
        mousePosOnToolTip ??= IsOnLeft ? Rect.ToScreen(new(Rect.Min.X - Look.Small, (Rect.Min.Y + Rect.Max.Y) / 2))
            : place with { Y = Rect.ToScreen(place.Y > Screen.Height / 2f ? Rect.Min : Rect.Max).Y };
        FindAbove<IHandleToolTip>()?.SendToolTip(mousePosOnToolTip.Value, toolTipText, IsOnLeft ? ToolTipSide.Left : ToolTipSide.Inward);
    }

    void Translate() => toolTipText = TM._(Text);
}

/// <summary>Shows the tooltips of all elements below its object, one at a time.</summary>
public sealed class ToolTipController : Component, IHandleToolTip
{
    ToolTipUI? view;
    bool updatedThisFrame;

    /// <summary>Has a <see cref="ToolTipUI"/>.</summary>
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

    /// <summary>Returns the pivot with which the tooltip opens away from the nearest screen edges.</summary>
    public static Vector2 GetPivot(Vector2 screenPosition) =>
        new(screenPosition.X > Screen.Width / 2f ? 1 : 0, screenPosition.Y > Screen.Height / 2f ? 1 : 0);
}
