using static Pavuro.Painter.Shape;

namespace Pavuro.Painter;

/// <summary>The emblems of the tiers: bronze, silver and gold, with their numbers.</summary>
static class Emblems
{
    const int Width = 384;

    static readonly (Color Metal, Color Field)[] tiers = [("#D08A54", "#8A4F2B"), ("#D3DCE8", "#75859C"), ("#FFC83A", "#C97D10")];

    public static void Save(string folder)
    {
        for (int i = 0; i < tiers.Length; i++)
        {
            var (metal, field) = tiers[i];
            var (canvas, number) = (new Canvas(Width * 3), Digits.All[i + 1].Scale(0.5f));
            canvas.Draw(Hexagon(0.44f).Grow(0.03f).Move(0, 0.015f), metal.Lit(-0.55f));
            canvas.Draw(Hexagon(0.42f).Grow(0.03f), metal, 0, 0.05f, 0.07f);
            canvas.Draw(Hexagon(0.31f).Grow(0.02f), field, 0, -0.035f, 0.04f);
            canvas.Light(0.55f, 0);
            // A sheen from the upper left to the center.
            var sheen = Hexagon(0.31f).Grow(0.02f) & Polygon(0, 0, 0.72f, 0, 0.36f, 1, 0, 1);
            canvas.Draw(sheen, Color.White.Fade(0.14f));
            canvas.Draw(number.Grow(0.01f).Move(0.008f, 0.018f), field.Lit(-0.6f).Fade(0.75f), 0.02f);
            canvas.Draw(number, Color.White);
            canvas.Save(Path.Combine(folder, $"tier-{i + 1}.png"), Width);
        }
    }

    /// <summary>With a corner at the top.</summary>
    static Shape Hexagon(float radius) => Star(0.5f, 0.5f, 6, radius, radius * 0.866f);
}
