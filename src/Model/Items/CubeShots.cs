namespace Pavuro.Model;

/// <summary>How players build and dig with a cube gun while others play.</summary>
public static class CubeShots
{
    /// <summary>Seconds between two.</summary>
    public const float Interval = 0.3f;

    public const float Range = 200;
}
