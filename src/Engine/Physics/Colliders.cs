using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Questions to all active colliders, as the world is at the call. Layer masks hold one bit a layer; results go into the
/// caller's buffer, at most as many as fit, in no order; the count is returned. Nothing is allocated.
/// </summary>
public static class Colliders
{
    public const int AllLayers = -1;

    /// <summary>All hits along a ray, whose length may be infinite. A collider that contains the origin isn't reported.</summary>
    public static int RayCast(Ray ray, float length, int layers, Span<RayHit> hits, bool triggers = true) =>
        throw new NotImplementedException();

    public static int SphereCast(Ray ray, float radius, float length, int layers, Span<RayHit> hits, bool triggers = true) =>
        throw new NotImplementedException();

    /// <summary>Colliders that touch a sphere; with radius 0, those that contain the point.</summary>
    public static int OverlapSphere(Vector3 center, float radius, int layers, Span<Collider> found, bool triggers = true) =>
        throw new NotImplementedException();

    public static int OverlapBox(Bounds box, int layers, Span<Collider> found, bool triggers = true) =>
        throw new NotImplementedException();

    /// <summary>One collider alone, whatever its layer.</summary>
    public static bool RayCast(Collider collider, Ray ray, float length, out RayHit hit) =>
        throw new NotImplementedException();
}
