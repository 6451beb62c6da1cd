using System.Numerics;
using System.Runtime.InteropServices;

namespace Pavuro.Engine;

/// <summary>A corner of a quadrangle made for one frame.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct QuadVertex(Vector3 position, Vector2 texCoord, uint color)
{
    public Vector3 Position = position;
    public Vector2 TexCoord = texCoord;

    /// <summary>Red in the lowest byte, alpha in the highest: see <see cref="Color.ToBytes"/>.</summary>
    public uint Color = color;
}
