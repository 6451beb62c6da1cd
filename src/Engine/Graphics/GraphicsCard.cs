using System.Globalization;
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>What draws the pictures, as it and its driver describe themselves.</summary>
/// <param name="Megabytes">Of memory of its own; 0 for a card without, and where the driver doesn't say.</param>
/// <param name="VendorId">By which the bus knows its maker; 0 where the system doesn't tell.</param>
/// <param name="ShaderLevel">The version of the shaders' language, times a hundred.</param>
/// <param name="RenderTargets">Into how many pictures it draws at once.</param>
public sealed record GraphicsCard(string Name, string Vendor, string Version, int Megabytes, int DeviceId, int VendorId, int ShaderLevel,
    int RenderTargets)
{
    /// <summary>While there is no window.</summary>
    internal static GraphicsCard None { get; } = new("", "", "", 0, 0, 0, 0, 0);

    internal static GraphicsCard Read(GL gl)
    {
        const GLEnum DedicatedKilobytes = (GLEnum)0x9047;
        int kilobytes = 0;
        if (gl.IsExtensionPresent("GL_NVX_gpu_memory_info"))
            gl.GetInteger((GetPName)DedicatedKilobytes, out kilobytes);
        gl.GetInteger(GetPName.MaxDrawBuffers, out int targets);
        var language = Read(StringName.ShadingLanguageVersion).AsSpan();
        int end = language.IndexOfAnyExcept("0123456789.");
        float.TryParse(end < 0 ? language : language[..end], CultureInfo.InvariantCulture, out float level);
        return new(Read(StringName.Renderer), Read(StringName.Vendor), Read(StringName.Version), kilobytes >> 10,
            ReadId("device"), ReadId("vendor"),
            (int)MathF.Round(level * 100), targets);

        string Read(StringName name) => gl.GetStringS(name);
    }

    /// <summary>Only Linux tells it without a library of its own.</summary>
    static int ReadId(string name)
    {
        try
        {
            return Convert.ToInt32(File.ReadAllText($"/sys/class/drm/card0/device/{name}").Trim(), 16);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or FormatException)
        {
            return 0;
        }
    }
}
