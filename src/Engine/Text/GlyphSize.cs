namespace Pavuro.Engine;

/// <summary>
/// Selects the size in which glyphs are rendered, in quarters of a pixel: the exact size for elements at the canvas's own scale, and a few
/// steps for elements that are scaled themselves, so that growing text doesn't fill the atlas.
/// </summary>
static class GlyphSize
{
    const float MaxPixels = 200;

    /// <summary>Whether a canvas on the screen has this scale.</summary>
    static bool IsExact(float pixelsPerUnit)
    {
        foreach (var canvas in Canvas.All)
            if (MathF.Abs(canvas.Scale - pixelsPerUnit) < 1e-4f * pixelsPerUnit)
                return true;
        return false;
    }

    internal static int Of(float size, float pixelsPerUnit)
    {
        float pixels = MathF.Min(size * pixelsPerUnit, MaxPixels);
        if (pixels < 1)
            return 0;
        if (IsExact(pixelsPerUnit))
            return (int)MathF.Round(pixels * 4);
        // Steps of an eighth of an octave, rounded up, because glyphs look better shrunk than enlarged.
        return (int)MathF.Round(MathF.Pow(2, MathF.Ceiling(MathF.Log2(pixels) * 8) / 8) * 4);
    }
}
