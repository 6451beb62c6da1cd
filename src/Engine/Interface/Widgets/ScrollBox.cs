namespace Pavuro.Engine;

/// <summary>Scrollable content with a scroll bar. By default, <see cref="Content"/> is a column.</summary>
public sealed class ScrollBox : Box
{
    const float BarWidth = 8;

    readonly ScrollView view;

    public ScrollBox(string name) : base(name)
    {
        Content = new("Content") { Anchor = Anchor.FillTop, Spacing = Look.Small, Stretch = true };
        Content.Rect.FitHeight = true;
        var window = new Box("Window") { Anchor = Anchor.Fill, Margins = new(0, BarWidth + Look.Small, 0, 0), Components = { new Mask() },
            Children = { Content } };
        var handle = new Picture("Handle") { Anchor = Anchor.Fill, Color = Look.FaintText, Radius = BarWidth / 2 };
        var track = new Picture("Bar") { Anchor = Anchor.FillRight, Width = BarWidth, Color = Look.Inset, Radius = BarWidth / 2,
            ReceivesPointer = true, Children = { handle } };
        Children.Add(window);
        Children.Add(track);
        // Receives wheel and drag events between the entries.
        Add(new Image { Color = Color.Clear, ReceivesPointer = true });
        view = Add(new ScrollView
        {
            Content = Content.Rect, Viewport = window.Rect,
            VerticalBar = track.Add(new ScrollBar { Handle = handle.Rect, Target = (Image)handle }),
        });
    }

    /// <summary>The scrolled element. <see cref="Items"/> are its children.</summary>
    public Column Content { get; }

    public ChildList Items => Content.Children;

    public static implicit operator ScrollView(ScrollBox widget) => widget.view;
}
