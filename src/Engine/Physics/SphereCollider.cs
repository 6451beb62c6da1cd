/*
 * Builds a world-space ball from the local centre and radius, and reports a new radius through
 * ShapeChanged. With axis lengths 1, 2 and 3, a radius of 0.5 becomes 1.5.
 */
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>A sphere. Its radius is scaled by the largest axis of its object's scale.</summary>
public sealed class SphereCollider : Collider
{
    public float Radius
    {
        get;
        set
        {
            field = value;
            ShapeChanged();
        }
    } = 0.5f;

    private protected override Solid Shape()
    {
        var size = AxisLengths(Transform.LocalToWorld);
        return Solid.Ball(Transform.ToWorld(Center), Radius * Vectors.MaxComponent(size));
    }

    /// <summary>
    /// The first three rows are the object's axes in world space, so their lengths are the scale
    /// without the rotation.
    /// </summary>
    internal static Vector3 AxisLengths(in Matrix4x4 toWorld) => new(
        new Vector3(toWorld.M11, toWorld.M12, toWorld.M13).Length(),
        new Vector3(toWorld.M21, toWorld.M22, toWorld.M23).Length(),
        new Vector3(toWorld.M31, toWorld.M32, toWorld.M33).Length());
}
