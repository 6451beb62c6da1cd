using System.Globalization;
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>The GPU, as described by itself and its driver.</summary>
/// <param name="Megabytes">Dedicated memory. 0 if it has none or the driver doesn't report it.</param>
/// <param name="VendorId">The vendor's id on the bus. 0 if the system doesn't report it.</param>
/// <param name="ShaderLevel">The version of the shader language, multiplied by 100.</param>
/// <param name="RenderTargets">The number of images that it can draw at the same time.</param>
public sealed record GraphicsCard(string Name, string Vendor, string Version, int Megabytes, int DeviceId, int VendorId, int ShaderLevel,
    int RenderTargets)
{
    /// <summary>Used while there is no window.</summary>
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

    /// <summary>Only Linux provides these without an additional library.</summary>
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
