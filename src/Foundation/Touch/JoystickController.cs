namespace Pavuro.Foundation;

/// <summary>Shows a joystick while a finger is on it: the knob and a marker in its center.</summary>
public sealed class JoystickController : JoystickBase
{
    /// <summary>The opacity while the joystick is in use.</summary>
    public float AlphaOn { get; set; } = 0.5f;

    public required JoystickBase Joystick { get; set; }

    /// <summary>Marks the center.</summary>
    public required Rect StartPosVisulization { get; set; }

    public required CanvasGroup CanvasGroup { get; set; }

    /// <summary>Shows where the joystick is while it isn't in use.</summary>
    public CanvasGroup? Invitation { get; set; }

    public override void OnPointerDown(PointerEvent e)
    {
        Show(AlphaOn);
        Joystick.Transform.LocalScale = StartPosVisulization.Transform.LocalScale = new(1 / ScaleToPhysicalSize.DpiScale);
        Joystick.OnPointerDown(e);
        StartPosVisulization.Transform.Position = new(e.Position, 0);
    }

    public override void OnDrag(PointerEvent e) => Joystick.OnDrag(e);

    public override void OnPointerUp(PointerEvent e)
    {
        Show(0);
        Joystick.OnPointerUp(e);
    }

    protected override void OnDisable() => Show(0);

    void Show(float alpha)
    {
        CanvasGroup.Alpha = alpha;
        Invitation.OrNull()?.Alpha = alpha > 0 ? 0 : 1;
    }
}

/// <summary>Follows one finger. Some implementations forward the finger's events to a joystick.</summary>
public abstract class JoystickBase : Component, IPointerDown, IDrag, IPointerUp
{
    public abstract void OnPointerDown(PointerEvent e);

    public abstract void OnDrag(PointerEvent e);

    public abstract void OnPointerUp(PointerEvent e);
}
