namespace Pavuro.Client.Npcs;

/// <summary>Shows builders how far something moves: a dotted line.</summary>
public sealed class LineRangeIndicator : Component
{
    /// <summary>Dots for each unit.</summary>
    public float LineDotDensity { get; set; } = 4.1f;

    public float LineWidth { get; set; } = 0.6f;

    public Renderer RangeIndicator { get; set; } = null!;

    public Renderer RangeIndicatorBackside { get; set; } = null!;

    public Material LineDotMaterial { get; set; } = null!;
}
