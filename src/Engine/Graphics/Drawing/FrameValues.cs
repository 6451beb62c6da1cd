using System.Numerics;
using System.Runtime.InteropServices;

namespace Pavuro.Engine;

/// <summary>What all shaders know of the picture being made; the same fields in the same order stand in Shaders/Common.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
struct FrameValues
{
    internal Matrix4x4 View, Projection, ViewProjection, SunMatrix;
    internal Vector4 CameraPosition, CameraForward, Viewport;
    internal Vector4 SunDirection, SunColor, SecondDirection, SecondColor, AmbientColor, Shade;
    internal Vector4 FogColor, FogRange, Water, Cut, Time, LightCells, LightDepth;
}
