/*
 * Keeps center and radius as four consecutive floats, because SphereCulling reads arrays of
 * spheres as raw floats.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Pavuro.Engine;

[StructLayout(LayoutKind.Sequential)]
public struct Sphere(Vector3 center, float radius)
{
    public Vector3 Center = center;
    public float Radius = radius;
}
