using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Size of what the player sees, in pixels. Also set where there is no window, so that layouts and projections work.</summary>
public static class Screen
{
    public static int Width { get; internal set; } = 1280;

    public static int Height { get; internal set; } = 720;

    /// <summary>
    /// The lower left and the upper right corner of the part that no camera or round corner of the display covers, as fractions of the
    /// size.
    /// </summary>
    public static (Vector2 Min, Vector2 Max) SafeArea { get; internal set; } = (Vector2.Zero, Vector2.One);

    /// <summary>The whole display that the window is on.</summary>
    public static int DisplayWidth { get; internal set; } = 1920;

    public static int DisplayHeight { get; internal set; } = 1080;

    /// <summary>Pixels per unit of the desktop: 1 on ordinary, 2 on fine displays.</summary>
    public static float Scale { get; internal set; } = 1;

    /// <summary>There is glass to touch, and not only a mouse.</summary>
    public static bool TakesFingers { get; internal set; }

    /// <summary>
    /// The finished picture as the player sees it; ask at the end of a frame (<see cref="Wait.EndOfFrame"/>). Black without a window.
    /// </summary>
    public static Texture Capture()
    {
        var texture = new Texture(Width, Height, GraphicsDevice.Current?.ReadScreen(Width, Height));
        for (int i = 3; i < texture.Pixels.Length; i += 4)
            texture.Pixels[i] = 255;
        return texture;
    }
}
