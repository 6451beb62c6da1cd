using System.Numerics;
using System.Runtime.InteropServices;

namespace Pavuro.Engine;

/// <summary>A corner of something that the interface draws.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct ShapeVertex
{
    /// <summary>In units from the element's pivot; on its way to the screen, in pixels.</summary>
    public Vector2 Position;

    /// <summary>Place in the texture; for glyphs in pixels of the atlas.</summary>
    internal Vector2 TexCoord;

    /// <summary>Place relative to the middle of the box that is drawn.</summary>
    internal Vector2 Spot;

    /// <summary>Half width, half height, corner radius, and the width of the border or of a shadow's soft edge.</summary>
    internal Vector4 Box;

    /// <summary>Pixels outside aren't drawn: left, bottom, right, top.</summary>
    internal Vector4 Clip;

    uint color;

    /// <summary>Colour of the border, or of the lit upper edge where there is no border.</summary>
    internal uint Edge;

    /// <summary>A <see cref="ShapeKind"/> in the low byte, the texture's slot in the next.</summary>
    internal uint Kind;

    internal uint Bytes
    {
        readonly get => color;
        set => color = value;
    }

    public Color Color
    {
        readonly get => Color.FromBytes(color);
        set => color = value.ToBytes();
    }
}
