namespace Pavuro.Engine;

/// <summary>A column on a background that blocks the pointer. Its children are centered.</summary>
public class Panel : Column
{
    readonly Image image;
    PanelLook look = PanelLook.Card;

    public Panel(string name) : base(name)
    {
        image = Add(new Image { ReceivesPointer = true });
        Align = Align.Center;
        Look = PanelLook.Card;
    }

    /// <summary>Replaces padding and spacing, so set those afterwards.</summary>
    public PanelLook Look
    {
        get => look;
        set
        {
            look = value;
            image.Color = value.Color;
            image.Radius = value.Radius;
            image.EdgeColor = value.Edge;
            Padding = value.Padding;
            Spacing = value.Spacing;
            if (value.Shadow > 0)
                GetOrAdd<SoftShadow>().Reach = value.Shadow;
        }
    }

    public Color Color
    {
        get => image.Color;
        set => image.Color = value;
    }

    public static implicit operator Image(Panel panel) => panel.image;
}
