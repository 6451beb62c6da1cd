/*
 * The mask, its content and the knob slide along x between an off and an on position, and Update
 * moves all three by the same fraction of the elapsed time. Initialize runs once and takes the
 * current positions as the off state, so the layout must show the switch as off. Update also calls
 * Toggle when IsToggleOn differs from the shown toggle, so a state that is set only here lasts
 * until the next Update.
 */
namespace Pavuro.Client.UI;

/// <summary>A switch with a knob that slides over its track and uncovers the "off" symbol.</summary>
public sealed class ToggleButtonAnimation : Component
{
    Part offMask, offContent, button;
    float offX, buttonOffX;
    double interpolationStartTime;
    bool isInitialized;

    public required Rect OffMask { get; set; }

    /// <summary>Inside the mask.</summary>
    public required Rect OffContent { get; set; }

    public required Rect Knob { get; set; }

    public bool IsToggleOn { get; set; }

    /// <summary>The toggle whose value is shown.</summary>
    public required Toggle Shown { get; set; }

    /// <summary>In seconds.</summary>
    public float ToggleInterpolationDuration { get; set; } = 0.1f;

    /// <summary>The distance that the knob moves.</summary>
    public float ToggleButtonMoveAmount { get; set; } = 131;

    public void Initialize()
    {
        if (isInitialized)
            return;
        // Set before the parts are placed, because SetToggleOnWithoutInterpolation calls
        // Initialize again and the two would otherwise recurse without end.
        isInitialized = true;
        (offX, buttonOffX) = (OffMask.Transform.LocalPosition.X, Knob.Transform.LocalPosition.X);
        IsToggleOn = Shown.Value;
        if (IsToggleOn)
            SetToggleOnWithoutInterpolation();
        else
            Place(OffMask.Transform.LocalPosition.X, OffContent.Transform.LocalPosition.X, Knob.Transform.LocalPosition.X);
    }

    public void ToggleOn()
    {
        if (!IsToggleOn)
            Toggle();
    }

    public void ToggleOff()
    {
        if (IsToggleOn)
            Toggle();
    }

    public void Toggle()
    {
        Initialize();
        IsToggleOn = !IsToggleOn;
        interpolationStartTime = Time.NowExact;
        float width = OffMask.Width;
        // The content moves against the mask that holds it. With a width of 60, the mask moves by
        // 60 and the content by -60 within it, so the symbol stands still while the mask's edge
        // passes over it.
        offMask = Way(offX, offX + width);
        offContent = Way(offX, offX - width);
        button = Way(buttonOffX, buttonOffX + ToggleButtonMoveAmount);

        Part Way(float off, float on) => IsToggleOn ? new(off, on) : new(on, off);
    }

    public void SetToggleOnWithoutInterpolation()
    {
        Initialize();
        IsToggleOn = true;
        Place(offX + OffMask.Width, offX - OffContent.Width, buttonOffX + ToggleButtonMoveAmount);
    }

    public void SetToggleOffWithoutInterpolation()
    {
        Initialize();
        IsToggleOn = false;
        Place(offX, offX, buttonOffX);
    }

    protected override void Start() => Initialize();

    protected override void Update()
    {
        if (Shown.Value != IsToggleOn)
            Toggle();
        // With a duration of 0.1 and a frame of 0.02 seconds, the part is 0.06 / 0.12 = 0.5 after
        // 0.06 seconds, and the knob has moved 65.5 of 131.
        float part = (float)Math.Clamp((Time.NowExact - interpolationStartTime) / (ToggleInterpolationDuration + Time.Delta), 0, 1);
        Move(OffMask, offMask.At(part));
        Move(OffContent, offContent.At(part));
        Move(Knob, button.At(part));
    }

    /// <summary>Moves the parts without animation.</summary>
    void Place(float mask, float content, float knob)
    {
        (offMask, offContent, button) = (new(mask, mask), new(content, content), new(knob, knob));
        // Both ends of each path are equal now, so Update keeps the parts here whatever the
        // fraction is.
        Move(OffMask, mask);
        Move(OffContent, content);
        Move(Knob, knob);
    }

    static void Move(Rect rect, float x)
    {
        var place = rect.Transform.LocalPosition;
        if (place.X != x)
            rect.Transform.LocalPosition = place with { X = x };
    }

    readonly record struct Part(float Start, float End)
    {
        internal float At(float part) => Start + (End - Start) * part;
    }
}
