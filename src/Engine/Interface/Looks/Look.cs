/*
 * Holds the interface's shared colors and measures, and the ready-made panel, text and button
 * styles built from them. The styles are immutable records: constructor values are required, while
 * init properties have defaults that a preset may replace. Widgets copy the values when a style is
 * assigned. The styles read Look, but Look reads none of them, which keeps static initialization
 * free of cycles.
 */
namespace Pavuro.Engine;

/// <summary>The interface's colors and measures, on which all other styles are based.</summary>
public static class Look
{
    /// <summary>
    /// Entries that need WithAlpha start from Color.Hex, because a plain string only converts to a
    /// color on assignment.
    /// </summary>
    public static readonly Color
        Panel = Color.Hex("#1B2430").WithAlpha(0.88f),
        Inset = Color.Hex("#0E141C").WithAlpha(0.72f),
        Raised = Color.Hex("#3C506B"),
        Text = Color.White,
        FaintText = Color.Hex("#AEBBCB"),
        Accent = "#FFB224",
        OnAccent = "#2A1C00",
        Confirm = "#2FBF71",
        OnConfirm = "#06210F",
        Warning = "#E5484D",
        TopLight = Color.White.WithAlpha(0.16f),
        Blocker = Color.Hex("#05080D").WithAlpha(0.55f);

    public const float Radius = 12, SmallRadius = 8;

    /// <summary>All distances use these values.</summary>
    public const float Tiny = 4, Small = 8, Medium = 12, Normal = 16, Large = 24, Huge = 32;

    /// <summary>
    /// Shared by PushButton and Chooser, so that they line up in a row.
    /// </summary>
    public const float ControlHeight = 56;

    /// <summary>Pixels by which a pressed button is drawn lower.</summary>
    public const float ButtonSink = 3;
}

/// <summary>The style and spacing of a panel.</summary>
public sealed record PanelLook(Color Color, float Radius, float Padding, float Spacing)
{
    /// <summary>
    /// Dialog alone sets a shadow. For the others it stays 0, and Panel then adds no SoftShadow.
    /// </summary>
    public static readonly PanelLook
        Dialog = new(Look.Panel.WithAlpha(0.96f), Look.Radius, Look.Large, Look.Large) { Shadow = 28 },
        Card = new(Look.Panel, Look.Radius, Look.Normal, Look.Medium),
        Bar = new(Look.Panel, Look.Radius, Look.Small, Look.Small),
        Inset = new(Look.Inset, Look.SmallRadius, Look.Medium, Look.Small) { Edge = Color.Clear };

    public Color Edge { get; init; } = Look.TopLight;

    /// <summary>The size of the shadow around it.</summary>
    public float Shadow { get; init; }
}

public sealed record TextLook(float Size, bool Bold, Color Color)
{
    /// <summary>
    /// Header and Number hold equal values, so these records compare as equal.
    /// </summary>
    public static readonly TextLook
        Title = new(36, true, Look.Text),
        Header = new(28, true, Look.Text),
        Body = new(24, false, Look.Text),
        Caption = new(22, false, Look.FaintText),
        Number = new(28, true, Look.Text);
}

/// <summary>
/// Compared by value, including Edge and Colors: PushButton marks a button as main if its look
/// equals Accent, even if it is another instance.
/// </summary>
public sealed record ButtonLook(Color Color, Color TextColor)
{
    public static readonly ButtonLook
        Normal = new(Look.Raised, Look.Text),
        Accent = new(Look.Accent, Look.OnAccent),
        Confirm = new(Look.Confirm, Look.OnConfirm),
        Warning = new(Look.Warning, Look.Text),

        // Only the text, and a light background under the pointer.
        Quiet = new(Color.White.WithAlpha(0.1f), Look.Text)
        {
            Edge = Color.Clear,
            Colors = new(Color.White.WithAlpha(0), Color.White, Color.White.WithAlpha(0.6f), Color.White.WithAlpha(0)),
        };

    public Color Edge { get; init; } = Color.White.WithAlpha(0.28f);

    public ButtonColors Colors { get; init; } = ButtonColors.Default;
}
