/*
 * Draws the selection and then the caret of a focused field, taking positions from the field's
 * text output. Without focus or an output it adds nothing.
 */
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Caret and selection of a text field, drawn over the text by a child that covers it.</summary>
public sealed class CaretGraphic : Graphic
{
    public InputField? Field { get; set; }

    public Color SelectionColor { get; set; } = Look.Accent.WithAlpha(0.35f);

    private protected override void Draw(Shape shape, float pixelsPerUnit)
    {
        if (Field.OrNone() is not { IsFocused: true } field || field.Output.OrNone() is not { } output)
            return;
        var (from, to) = field.Selection;
        if (from < to)
            output.AddSelection(shape, from, to, SelectionColor.ToBytes());
        if (!field.ShowsCaret)
            return;
        var place = output.FindCaret(field.CaretPosition);
        // At least 2 units wide, but never under one pixel: at 0.25 pixels per unit it's 4 units.
        // A shown size of 20 gives a height of 24.
        float width = MathF.Max(2, 1 / pixelsPerUnit), half = output.ShownSize * 0.6f;
        shape.AddQuad(place - new Vector2(0, half), place + new Vector2(width, half), default, default, Color.ToBytes(), ShapeKind.Plain);
    }
}
