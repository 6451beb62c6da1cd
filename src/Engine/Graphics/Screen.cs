using System.Numerics;

namespace Pavuro.Engine;

/// <summary>The size of the visible image, in pixels. Also set without a window, so that layouts and projections work.</summary>
public static class Screen
{
    public static int Width { get; internal set; } = 1280;

    public static int Height { get; internal set; } = 720;

    /// <summary>
    /// The part that isn't covered by a camera or a round corner of the display: its lower left and upper right corner, as fractions of the
    /// size.
    /// </summary>
    public static (Vector2 Min, Vector2 Max) SafeArea { get; internal set; } = (Vector2.Zero, Vector2.One);

    /// <summary>The size of the display that the window is on.</summary>
    public static int DisplayWidth { get; internal set; } = 1920;

    public static int DisplayHeight { get; internal set; } = 1080;

    /// <summary>Pixels per unit of the desktop: 1 on ordinary displays, 2 on high-resolution ones.</summary>
    public static float Scale { get; internal set; } = 1;

    /// <summary>Whether the device has a touch screen.</summary>
    public static bool HasTouch { get; internal set; }

    /// <summary>
    /// A copy of the finished image on the screen. Call it at the end of a frame (<see cref="Wait.EndOfFrame"/>). Black without a window.
    /// </summary>
    public static Texture Capture()
    {
        var texture = new Texture(Width, Height, GraphicsDevice.Current?.ReadScreen(Width, Height));
        for (int i = 3; i < texture.Pixels.Length; i += 4)
            texture.Pixels[i] = 255;
        return texture;
    }
}
