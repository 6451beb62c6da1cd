/*
 * Bundles a text's size, weight and color into immutable presets, which Label copies into its Text
 * component.
 */
namespace Pavuro.Engine;

public sealed record TextLook(float Size, bool Bold, Color Color)
{
    public static readonly TextLook
        Title = new(36, true, Look.Text),
        Header = new(28, true, Look.Text),
        Body = new(24, false, Look.Text),
        Caption = new(22, false, Look.FaintText),
        Number = new(28, true, Look.Text);
}
