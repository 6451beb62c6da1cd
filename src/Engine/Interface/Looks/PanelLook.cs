namespace Pavuro.Engine;

/// <summary>How a panel is drawn and how much air it has.</summary>
public sealed record PanelLook(Color Color, float Radius, float Padding, float Spacing)
{
    public static readonly PanelLook
        Dialog = new(Look.Panel.WithAlpha(0.96f), Look.Radius, Look.Large, Look.Large) { Shadow = 28 },
        Card = new(Look.Panel, Look.Radius, Look.Normal, Look.Medium),
        Bar = new(Look.Panel, Look.Radius, Look.Small, Look.Small),
        Inset = new(Look.Inset, Look.SmallRadius, Look.Medium, Look.Small) { Edge = Color.Clear },

        // Darkens all that lies behind and keeps the pointer from it.
        Blocker = new(Look.Blocker, 0, 0, 0) { Edge = Color.Clear };

    public Color Edge { get; init; } = Look.TopLight;

    /// <summary>Reach of the shadow around it.</summary>
    public float Shadow { get; init; }
}
