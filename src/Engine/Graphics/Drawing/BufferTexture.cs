using System.Numerics;
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>In a buffer. Its length is only limited by the GPU.</summary>
sealed unsafe class BufferTexture : NumberList
{
    readonly GL gl;
    readonly uint buffer;

    internal BufferTexture(GraphicsDevice device, int unit, SizedInternalFormat format)
    {
        gl = device.Gl;
        buffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer);
        gl.BufferData(BufferTargetARB.TextureBuffer, RoomFor(64), null, BufferUsageARB.StreamDraw);
        device.SelectUnit(unit);
        gl.BindTexture(TextureTarget.TextureBuffer, gl.GenTexture());
        gl.TexBuffer(TextureTarget.TextureBuffer, format, buffer);
        gl.GetInteger(GetPName.MaxTextureBufferSize, out int most);
        MaxTexels = Math.Max(65536, most);
    }

    internal int MaxTexels { get; }

    internal override void Upload<T>(ReadOnlySpan<T> data)
    {
        gl.BindBuffer(BufferTargetARB.TextureBuffer, buffer);
        fixed (T* start = data)
        {
            nuint size = (nuint)(data.Length * sizeof(T)), room = RoomFor(size);
            gl.BufferData(BufferTargetARB.TextureBuffer, room, room == size ? start : null, BufferUsageARB.StreamDraw);
            if (room != size)
                gl.BufferSubData(BufferTargetARB.TextureBuffer, 0, size, start);
        }
    }

    /// <summary>
    /// With software rendering, drivers compile every shader again for lists whose length is a power of two, and for those whose length has
    /// 0 in its second byte. This avoids both.
    /// </summary>
    static nuint RoomFor(nuint size)
    {
        if ((size & 0xff00) == 0)
            size += 0x100;
        return BitOperations.IsPow2(size) ? size + 16 : size;
    }
}
