/*
 * Paints the badges for levels 0 to 100 and saves each as its own PNG. Save picks metal, field and
 * outline by the tens of the level, shapes and lights the medal, and only then adds the number,
 * which so stays flat.
 */
using static Pavuro.Painter.Shape;

namespace Pavuro.Painter;

/// <summary>One badge for each level. Every ten levels, the material gets more precious.</summary>
static class Badges
{
    const int MaxLevel = 100, Width = 256;

    /// <summary>
    /// Indexed by level / 10: level 37 takes entry 3, and the last entry serves level 100 alone.
    /// Raising MaxLevel to 110 or more needs another entry.
    /// </summary>
    static readonly (Color Metal, Color Field, Shape Outline)[] ranks =
    [
        ("#B97A4B", "#6E4128", Disc(0.5f, 0.5f, 0.4f)),
        ("#C3CCD8", "#5D6B80", Star(0.5f, 0.5f, 6, 0.4f, 0.36f).Grow(0.03f)),
        ("#FFC93C", "#B26A12", Star(0.5f, 0.5f, 8, 0.43f, 0.36f).Grow(0.03f)),
        ("#5EDB93", "#14724A", Star(0.5f, 0.5f, 10, 0.44f, 0.36f).Grow(0.03f)),
        ("#6DB7FF", "#1D4FA8", Star(0.5f, 0.5f, 12, 0.45f, 0.35f).Grow(0.025f)),
        ("#FF7A8A", "#A31D3B", Star(0.5f, 0.5f, 14, 0.46f, 0.35f).Grow(0.02f)),
        ("#E9D5FF", "#6D28D9", Star(0.5f, 0.5f, 16, 0.47f, 0.34f).Grow(0.015f)),
        ("#FFB224", "#7A1E5C", Star(0.5f, 0.5f, 18, 0.47f, 0.34f).Grow(0.012f)),
        ("#8FF0E4", "#0B4F6C", Star(0.5f, 0.5f, 20, 0.48f, 0.34f).Grow(0.01f)),
        ("#F6F9FF", "#B3123F", Star(0.5f, 0.5f, 22, 0.48f, 0.33f).Grow(0.01f)),
        ("#FFE27A", "#101828", Star(0.5f, 0.5f, 24, 0.49f, 0.33f).Grow(0.008f)),
    ];

    /// <summary>
    /// The upper bound is exclusive, hence the + 1. A canvas of 1024 by 1024 pixels takes about 20
    /// MB, so the limit of four also bounds the memory.
    /// </summary>
    public static void Save(string folder) => Parallel.For(0, MaxLevel + 1, new() { MaxDegreeOfParallelism = 4 }, level =>
    {
        var (metal, field, outline) = ranks[level / 10];
        var canvas = new Canvas(Width * 4);
        canvas.Draw(outline, metal, 0, 0.05f, 0.07f);
        // Lowers the middle again, from 0.05 to about 0.01, which leaves a raised rim.
        canvas.Draw(Disc(0.5f, 0.5f, 0.29f), field, 0, -0.04f, 0.05f);
        canvas.Light(0.5f, 0);
        var number = Digits.Number(level, 0.5f, 0.5f, level < 100 ? 0.4f : 0.31f);
        // The shadow, slightly larger and shifted to the lower right, away from the light. It must
        // come before the number, which covers it.
        canvas.Draw(number.Grow(0.012f).Move(0.008f, 0.014f), field.Lit(-0.5f).Fade(0.7f), 0.02f);
        canvas.Draw(number, Color.White);
        canvas.Save(Path.Combine(folder, $"level-{level}.png"), Width);
    });
}
