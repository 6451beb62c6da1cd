using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>What the machine draws with, for reports. Empty without a window.</summary>
public static class GraphicsCard
{
    public static string Name => Ask(StringName.Renderer);

    public static string Vendor => Ask(StringName.Vendor);

    public static string Version => Ask(StringName.Version);

    public static int LargestTexture => GraphicsDevice.Current is { } device ? device.Gl.GetInteger(GetPName.MaxTextureSize) : 0;

    static string Ask(StringName what) => GraphicsDevice.Current?.Gl.GetStringS(what) ?? "";
}
