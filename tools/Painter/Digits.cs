using static Pavuro.Painter.Shape;

namespace Pavuro.Painter;

/// <summary>The digits on objects in the world.</summary>
static class Digits
{
    const float Line = 0.13f;

    static readonly Shape loop = Disc(0.5f, 0.67f, 0.19f).Outline(Line);
    static readonly Shape six = loop | Shape.Line(Line, 0.31f, 0.66f, 0.34f, 0.46f, 0.56f, 0.13f);

    public static readonly Shape[] All =
    [
        Box(0.31f, 0.13f, 0.38f, 0.74f, 0.19f).Outline(Line),
        Shape.Line(Line, 0.36f, 0.26f, 0.54f, 0.13f, 0.54f, 0.87f),
        Arc(0.5f, 0.33f, 0.19f, Line, -80, 115) | Shape.Line(Line, 0.67f, 0.42f, 0.32f, 0.87f, 0.7f, 0.87f),
        Arc(0.48f, 0.31f, 0.18f, Line, -70, 180) | Arc(0.48f, 0.68f, 0.19f, Line, 0, 250),
        Shape.Line(Line, 0.7f, 0.66f, 0.28f, 0.66f, 0.56f, 0.13f, 0.56f, 0.87f),
        Shape.Line(Line, 0.67f, 0.13f, 0.36f, 0.13f, 0.34f, 0.46f) | Arc(0.48f, 0.66f, 0.21f, Line, -45, 245),
        six,
        Shape.Line(Line, 0.3f, 0.13f, 0.7f, 0.13f, 0.44f, 0.87f),
        Disc(0.5f, 0.31f, 0.17f).Outline(Line) | Disc(0.5f, 0.68f, 0.19f).Outline(Line),
        six.Turn(180),
    ];

    /// <summary>A number around a point. The size is the height of a digit's cell.</summary>
    public static Shape Number(int number, float x, float y, float size)
    {
        var text = number.ToString();
        return text.Select((digit, i) => All[digit - '0'].Scale(size).Move(x - 0.5f + (i - (text.Length - 1) / 2f) * size * 0.6f, y - 0.5f))
            .Aggregate((a, b) => a | b);
    }

    /// <summary>Saves 0 to 9 from top to bottom. Each digit has a tenth of the image's height.</summary>
    public static void Save(string path)
    {
        const int Width = 64;
        Canvas.Save(path, [.. All.SelectMany(digit =>
        {
            var canvas = new Canvas(Width * 4);
            canvas.Draw(digit, Color.White);
            return canvas.Pixels(Width);
        })], Width);
    }
}
