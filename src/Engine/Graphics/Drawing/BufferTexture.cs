using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>A long list of numbers that shaders read by index.</summary>
sealed unsafe class BufferTexture
{
    readonly GL gl;
    readonly uint buffer;

    internal BufferTexture(GraphicsDevice device, int unit, SizedInternalFormat format)
    {
        gl = device.Gl;
        buffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer);
        gl.BufferData(BufferTargetARB.TextureBuffer, 64, null, BufferUsageARB.StreamDraw);
        device.SelectUnit(unit);
        gl.BindTexture(TextureTarget.TextureBuffer, gl.GenTexture());
        gl.TexBuffer(TextureTarget.TextureBuffer, format, buffer);
        gl.GetInteger(GetPName.MaxTextureBufferSize, out int most);
        MostTexels = Math.Max(65536, most);
    }

    internal int MostTexels { get; }

    internal void Upload<T>(ReadOnlySpan<T> data) where T : unmanaged
    {
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer);
        fixed (T* start = data)
            gl.BufferData(BufferTargetARB.TextureBuffer, (nuint)(data.Length * sizeof(T)), start, BufferUsageARB.StreamDraw);
    }
}
