/*
 * Describes how a button is colored, as immutable records that PushButton copies into its image,
 * button, label and icon when its look is assigned.
 */
namespace Pavuro.Engine;

public sealed record ButtonLook(Color Color, Color TextColor)
{
    public static readonly ButtonLook
        Normal = new(Look.Raised, Look.Text),
        Accent = new(Look.Accent, Look.OnAccent),
        Confirm = new(Look.Confirm, Look.Text),
        Warning = new(Look.Warning, Look.Text),

        // Only its text, and a veil under the pointer.
        Quiet = new(Color.White.WithAlpha(0.1f), Look.Text)
        {
            Edge = Color.Clear,
            Colors = new(Color.White.WithAlpha(0), Color.White, Color.White.WithAlpha(0.6f), Color.White.WithAlpha(0)),
        };

    /// <summary>
    /// Chooser takes its border from Normal's value, so a change here affects it, too.
    /// </summary>
    public Color Edge { get; init; } = Color.White.WithAlpha(0.28f);

    public ButtonColors Colors { get; init; } = ButtonColors.Default;
}
