/*
 * Builds a slider out of plain boxes and hands the moving parts to one Slider component. The
 * constructor creates the filled part and the handle first, because the Slider needs their
 * rectangles. The properties and the conversion go straight to that component, so the widget holds
 * no value of its own.
 */
namespace Pavuro.Engine;

public sealed class SliderBar : Box
{
    const float TrackHeight = 8, HandleSize = 28;

    readonly Slider slider;

    public SliderBar(string name) : base(name)
    {
        Size = new(280, 40);
        var filled = new Picture("Filled") { Anchor = Anchor.Fill, Color = Look.Accent, Radius = TrackHeight / 2 };
        var handle = new Picture("Handle") { Anchor = Anchor.Center, Size = new(HandleSize), Color = Color.White, Radius = HandleSize / 2 };
        Children.Add(new Picture("Track")
        {
            Anchor = new(new(0, 0.5f), new(1, 0.5f), new(0.5f)), Height = TrackHeight, Color = Look.Inset, Radius = TrackHeight / 2,
            Children = { filled },
        });
        // Inset by half a handle, 14, at the left and right, so that a handle centered on either
        // end of this box still lies within the widget.
        Children.Add(new Box("Way") { Anchor = Anchor.Fill, Margins = new(HandleSize / 2, 0), Children = { handle } });
        // Invisible, but receives the pointer across the whole widget, not just on the thin track.
        Add(new Image { Color = Color.Clear, ReceivesPointer = true });
        slider = Add(new Slider { Target = (Image)handle, Filled = filled.Rect, Handle = handle.Rect });
        slider.SetQuietly(0);
    }

    public float Min
    {
        get => slider.Min;
        set => slider.Min = value;
    }

    public float Max
    {
        get => slider.Max;
        set => slider.Max = value;
    }

    /// <summary>Set min and max first.</summary>
    public float Value
    {
        get => slider.Value;
        set => slider.Value = value;
    }

    public bool WholeNumbers
    {
        get => slider.WholeNumbers;
        set => slider.WholeNumbers = value;
    }

    public bool Interactable
    {
        get => slider.Interactable;
        set => slider.Interactable = value;
    }

    public static implicit operator Slider(SliderBar widget) => widget.slider;
}
