namespace Pavuro.Client.Npcs;

/// <summary>Shows builders how far something moves, as a dotted line along its x axis.</summary>
public sealed class LineRangeIndicator : Component
{
    /// <summary>Length of the strip in the template.</summary>
    const float StripLength = 5;

    Material? dots;

    /// <summary>Dots per unit.</summary>
    public float LineDotDensity { get; set; } = 4.1f;

    public float LineWidth { get; set; } = 0.6f;

    public required Renderer RangeIndicator { get; set; }

    public required Renderer RangeIndicatorBackside { get; set; }

    public required Material LineDotMaterial { get; set; }

    /// <param name="range">The whole length. 0 hides the line.</param>
    public void SetRange(float range)
    {
        Object.ActiveSelf = range > 0 && LineWidth > 0;
        if (!Object.ActiveSelf)
            return;
        // Each line has its own material, because the number of dots depends on the length.
        if (dots == null)
            dots = LineDotMaterial.Copy();
        RangeIndicator.SharedMaterial = RangeIndicatorBackside.SharedMaterial = dots;
        dots.SetTextureScale(new(LineDotDensity * range, 1));
        Transform.LocalScale = new(range / StripLength, LineWidth / StripLength, LineWidth / StripLength);
    }

    protected override void OnDestroy() => dots.OrNull()?.Destroy();
}
