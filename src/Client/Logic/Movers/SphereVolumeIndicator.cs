namespace Pavuro.Client.Logic;

/// <summary>Shows builders how far something reaches: three dotted circles.</summary>
public sealed class SphereVolumeIndicator : Component
{
    /// <summary>Dots for each unit of radius.</summary>
    public float LineDotDensity { get; set; } = 22;

    public int CircleSergmentCount { get; set; } = 8;

    public float LineWidth { get; set; } = 1;

    public LineRenderer RangeIndicatorXY { get; set; } = null!;

    public LineRenderer RangeIndicatorYZ { get; set; } = null!;

    public LineRenderer RangeIndicatorZX { get; set; } = null!;

    public Material LineDotMaterial { get; set; } = null!;
}
