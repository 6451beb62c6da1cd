/*
 * Pointer events set the pressed and hovered flags, and Show turns these and the button's
 * interactable state into a height for the face. Start has to record the resting height first;
 * until then, Show does nothing. Every height is computed from that recorded value and not from
 * the current position, so repeated calls don't add up.
 */
namespace Pavuro.Client.UI;

/// <summary>Moves a button's face down while it's pressed, and a little while it can't be.</summary>
public sealed class ButtonAnimationController : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
{
    float pressedMoveAmount = -25, hoverMoveAmount = 10, disableMoveAmount = -10;
    float? originalValue;
    bool isPressed, isHovered;

    /// <summary>How deep its face sinks.</summary>
    public enum ButtonType
    {
        Square,
        Small,
    }

    // The template fills these in.

    public Transform? Face { get; set; }

    public Button? Button { get; set; }

    public ButtonType Type { get; set; }

    /// <summary>
    /// Start replaces the amounts with those for Type, so other amounts have to be set after it.
    /// </summary>
    public void SetMoveAmount(float pressed, float hover, float disabled)
    {
        (pressedMoveAmount, hoverMoveAmount, disableMoveAmount) = (pressed, hover, disabled);
        Show();
    }

    public void OnPointerDown(PointerEvent e) => Press(e, true);

    public void OnPointerUp(PointerEvent e) => Press(e, false);

    public void OnPointerEnter(PointerEvent e)
    {
        isHovered = true;
        Show();
    }

    // Who lets go elsewhere hasn't pressed.
    public void OnPointerExit(PointerEvent e)
    {
        isHovered = isPressed = false;
        Show();
    }

    protected override void Start()
    {
        originalValue = Face!.LocalPosition.Y;
        if (Type == ButtonType.Square)
            SetMoveAmount(-15, 0, -10);
        else
            SetMoveAmount(-3, 0, -1);
    }

    /// <summary>
    /// IsInteractable can change without a pointer event, so the height is checked in each frame.
    /// </summary>
    protected override void Update() => Show();

    protected override void OnDisable()
    {
        isHovered = isPressed = false;
        Show();
    }

    void Press(PointerEvent e, bool down)
    {
        if (e.Button != PointerButton.Left)
            return;
        isPressed = down;
        Show();
    }

    void Show()
    {
        if (originalValue is not { } resting)
            return;
        // Disabled wins over pressed, and pressed over hovered. A pressed Square button that rests
        // at 2 goes to 2 - 15 = -13, or to -8 while it isn't interactable.
        float height = resting + (!Button!.IsInteractable ? disableMoveAmount
            : isPressed ? pressedMoveAmount
            : isHovered ? hoverMoveAmount
            : 0);
        if (Face!.LocalPosition.Y != height)
            Face.LocalPosition = Face.LocalPosition with { Y = height };
    }
}
