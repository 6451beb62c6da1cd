namespace Pavuro.Model;

/// <summary>Limits for building and digging with a cube gun during play.</summary>
public static class CubeShots
{
    /// <summary>Seconds between two shots.</summary>
    public const float Interval = 0.3f;

    public const float Range = 200;
}
