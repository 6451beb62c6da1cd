namespace Pavuro.Engine;

/// <summary>Size of what the player sees, in pixels. Also set where there is no window, so that layouts and projections work.</summary>
public static class Screen
{
    public static int Width { get; internal set; } = 1280;

    public static int Height { get; internal set; } = 720;

    /// <summary>Pixels per unit of the desktop: 1 on ordinary, 2 on fine displays.</summary>
    public static float Scale { get; internal set; } = 1;
}
