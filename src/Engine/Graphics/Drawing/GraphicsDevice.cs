using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>The drawing context and everything that lives in it. There is none where nothing is shown.</summary>
sealed class GraphicsDevice
{
    internal static GraphicsDevice? Current { get; private set; }

    /// <summary>Drawn over the finished picture: the interface.</summary>
    internal static event Action<GraphicsDevice>? Overlay;

    internal GL Gl { get; }

    GraphicsDevice(Func<string, nint> findFunction) => Gl = GL.GetApi(findFunction);

    internal static void Start(Func<string, nint> findFunction)
    {
        Current = new(findFunction);
        Loop.DrawStep += Current.DrawFrame;
    }

    internal static void Stop()
    {
        if (Current is null)
            return;
        Loop.DrawStep -= Current.DrawFrame;
        Current = null;
    }

    void DrawFrame()
    {
        if (Window.IsHidden)
            return;
        Gl.Viewport(0, 0, (uint)Screen.Width, (uint)Screen.Height);
        var background = Camera.All.Count > 0 ? Camera.All[0].Background : Color.Black;
        Gl.ClearColor(background.R, background.G, background.B, 1);
        Gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        Overlay?.Invoke(this);
    }

    /// <summary>What is on the screen now, first row at the bottom.</summary>
    internal unsafe byte[] ReadScreen(int width, int height)
    {
        var pixels = new byte[width * height * 4];
        fixed (byte* start = pixels)
            Gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, start);
        return pixels;
    }
}
