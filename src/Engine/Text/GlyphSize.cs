namespace Pavuro.Engine;

/// <summary>
/// Decides in which size glyphs are painted, in quarters of a pixel: exactly as seen on elements at the canvas's own scale,
/// and in few steps where an element is scaled itself, so that growing text doesn't fill the atlas.
/// </summary>
static class GlyphSize
{
    const float Largest = 200;

    /// <summary>Scales of the canvases that are on the screen.</summary>
    static bool IsExact(float pixelsPerUnit)
    {
        foreach (var canvas in Canvas.All)
            if (MathF.Abs(canvas.Scale - pixelsPerUnit) < 1e-4f * pixelsPerUnit)
                return true;
        return false;
    }

    internal static int Of(float size, float pixelsPerUnit)
    {
        float pixels = MathF.Min(size * pixelsPerUnit, Largest);
        if (pixels < 1)
            return 0;
        if (IsExact(pixelsPerUnit))
            return (int)MathF.Round(pixels * 4);
        // Steps of an eighth of an octave, rounded up: shrinking looks better than growing.
        return (int)MathF.Round(MathF.Pow(2, MathF.Ceiling(MathF.Log2(pixels) * 8) / 8) * 4);
    }
}
