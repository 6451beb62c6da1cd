namespace Pavuro.Engine;

/// <summary>An element that players can operate. The tint of its graphic shows whether it's hovered, pressed or disabled.</summary>
public abstract class Control : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    [Setting] bool interactable = true;
    [Setting] ButtonColors colors = ButtonColors.Default;
    bool hovered, pressed;

    /// <summary>Called when the player has used a control, for example to play a sound.</summary>
    public static event Action<Control>? Used;

    /// <summary>The graphic that shows the state. By default, the object's own one.</summary>
    public Graphic? Target { get; set; }

    /// <summary>Pixels by which it is drawn lower while it's pressed. While it's disabled, a third of that.</summary>
    public float Sink { get; set; }

    /// <summary>The opacity of the control and everything below it while it's disabled.</summary>
    public float DisabledAlpha { get; set; } = 0.5f;

    /// <summary>For invisible areas around a window, where players couldn't see that the keyboard has selected them.</summary>
    public bool IsForPointerOnly { get; set; }

    /// <summary>Whether the control itself is enabled. A <see cref="CanvasGroup"/> above can disable it, too.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;
            interactable = value;
            Refresh();
        }
    }

    public ButtonColors Colors
    {
        get => colors;
        set
        {
            colors = value;
            Refresh();
        }
    }

    /// <summary>Whether it currently reacts to input.</summary>
    public bool IsInteractable
    {
        get
        {
            if (!interactable || !Enabled)
                return false;
            for (var place = Object; place is not null; place = place.Parent)
            {
                if (place.rect?.group is not { } group)
                    continue;
                if (!group.Interactable)
                    return false;
                if (group.IgnoresParents)
                    break;
            }
            return true;
        }
    }

    public ControlState State { get; private set; }

    /// <summary>Updates the state.</summary>
    internal void Refresh() => Show(instantly: false);

    /// <summary>Looks pressed by the pointer, but is pressed by a key.</summary>
    internal void ShowPress(bool down)
    {
        hovered = pressed = down;
        Refresh();
    }

    protected internal override void OnEnable()
    {
        hovered = pressed = false;
        Show(instantly: true);
    }

    protected internal override void OnDisable()
    {
        hovered = pressed = false;
        Show(instantly: true);
    }

    public virtual void OnPointerEnter(PointerEvent e)
    {
        hovered = true;
        Refresh();
    }

    public virtual void OnPointerExit(PointerEvent e)
    {
        hovered = false;
        Refresh();
    }

    public virtual void OnPointerDown(PointerEvent e)
    {
        pressed = e.Button == PointerButton.Left;
        Refresh();
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        pressed = false;
        Refresh();
    }

    /// <summary>Called after the state has changed.</summary>
    protected virtual void StateChanged() { }

    private protected void NotifyUse() => Used?.Invoke(this);

    void Show(bool instantly)
    {
        if (Object is not { } owner || owner.rect is not { } rect)
            return;
        var state = Object.IsActive && !IsInteractable ? ControlState.Disabled
            : pressed && hovered ? ControlState.Pressed
            : hovered || pressed ? ControlState.Highlighted
            : ControlState.Normal;
        var color = state switch
        {
            ControlState.Disabled => colors.Disabled,
            ControlState.Pressed => colors.Pressed,
            ControlState.Highlighted => colors.Highlighted,
            _ => colors.Normal,
        };
        color = (color * colors.Multiplier) with { A = color.A };
        if ((Target.OrNull() ?? rect.graphic) is { } graphic)
            ColorFades.Start(graphic, color, instantly ? 0 : colors.FadeDuration, tint: true);
        float sink = state == ControlState.Pressed ? Sink : state == ControlState.Disabled ? Sink / 3 : 0;
        float alpha = state == ControlState.Disabled ? DisabledAlpha : 1;
        if (rect.sink != sink || rect.alpha != alpha)
        {
            (rect.sink, rect.alpha) = (sink, alpha);
            Interface.Redraw();
        }
        if (State == state)
            return;
        State = state;
        StateChanged();
    }
}

/// <summary>The factors for a control's colors in each state. Values above 1 brighten.</summary>
public readonly record struct ButtonColors(Color Normal, Color Highlighted, Color Pressed, Color Disabled, float Multiplier = 1,
    float FadeDuration = 0.08f)
{
    public static readonly ButtonColors Default =
        new(Color.White, new(1.14f, 1.14f, 1.14f), new(0.82f, 0.82f, 0.82f), new(0.8f, 0.8f, 0.8f));
}

public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,
    Disabled,
}

/// <summary>A control that performs an action when it's clicked with the left button, or pressed with a key.</summary>
public abstract class ClickControl : Control, IPointerClick
{
    public void OnPointerClick(PointerEvent e)
    {
        if (e.Button == PointerButton.Left && IsInteractable)
            Act();
    }

    internal abstract void Act();
}
