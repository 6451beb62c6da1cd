using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>A list of numbers that shaders read by index.</summary>
abstract class NumberList
{
    internal abstract void Upload<T>(ReadOnlySpan<T> data) where T : unmanaged;
}

/// <summary>
/// In a texture. With software rendering, drivers compile a shader again for each way in which textures are read, and treat a buffer like
/// whatever was read in its place before.
/// </summary>
sealed unsafe class PictureList : NumberList
{
    /// <summary>The same value is in Shaders/Common.glsl.</summary>
    const int Columns = 1024;

    /// <summary>Used in rotation, because the driver may still be drawing with the last ones.</summary>
    readonly uint[] pictures = new uint[4];

    readonly GraphicsDevice device;
    readonly int unit;
    readonly PixelFormat format;
    readonly PixelType type;
    int turn;

    internal PictureList(GraphicsDevice device, int unit, int most, InternalFormat stored, PixelFormat format, PixelType type)
    {
        (this.device, this.unit, this.format, this.type) = (device, unit, format, type);
        for (int i = 0; i < pictures.Length; i++)
        {
            pictures[i] = device.Gl.GenTexture();
            device.BindTexture(unit, pictures[i]);
            device.SelectUnit(unit);
            device.Gl.TexImage2D(TextureTarget.Texture2D, 0, stored, Columns, (uint)(most / Columns + 1), 0, format, type, null);
            device.Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Nearest);
            device.Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Nearest);
        }
    }

    internal override void Upload<T>(ReadOnlySpan<T> data)
    {
        turn = (turn + 1) % pictures.Length;
        device.BindTexture(unit, pictures[turn]);
        device.SelectUnit(unit);
        int rows = data.Length / Columns, rest = data.Length % Columns;
        fixed (T* start = data)
        {
            if (rows > 0)
                device.Gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, 0, Columns, (uint)rows, format, type, start);
            if (rest > 0)
                device.Gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, rows, (uint)rest, 1, format, type, start + rows * Columns);
        }
    }
}
