using System.Numerics;
using System.Runtime.InteropServices;

namespace Pavuro.Engine;

/// <summary>A vertex of an interface element.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct ShapeVertex
{
    /// <summary>In units from the element's pivot. When drawn, in screen pixels.</summary>
    public Vector2 Position;

    /// <summary>The position in the texture. For glyphs, in pixels of the atlas.</summary>
    internal Vector2 TexCoord;

    /// <summary>The position relative to the center of the box.</summary>
    internal Vector2 Spot;

    /// <summary>Half width, half height, corner radius, and the width of the border or of a shadow's soft edge.</summary>
    internal Vector4 Box;

    /// <summary>Pixels outside aren't drawn: left, bottom, right, top.</summary>
    internal Vector4 Clip;

    uint color;

    /// <summary>The color of the border, or of the highlight on the upper edge if there is no border.</summary>
    internal uint Edge;

    /// <summary>A <see cref="ShapeKind"/> in the low byte, and the texture's slot in the next.</summary>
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
