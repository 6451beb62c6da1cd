using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>
/// Casts rays and shapes through the world. Cube models are hit on their cubes and other objects on their colliders. Colliders that don't
/// belong to a world object are ignored. The ignored ids are those of world objects, a layer mask has one bit per layer, and distances may
/// be infinite. Result lists contain the nearest hit on each object, nearest first, and are reused by the next call of the same kind.
/// </summary>
public static class CollisionDetection
{
    /// <summary>Finds the nearest hit of a ray. A ray that starts inside a cube ignores that cube.</summary>
    public static bool QBHit(in Ray ray, out VoxelHit hit, float distance, HashSet<int>? ignore, int layerMask) =>
        QBRaycast.QBHit(ray, out hit, distance, layerMask, ignore);

    /// <summary>Casts a ray against a single world object.</summary>
    public static bool QBHit(in Ray ray, QBWorldObjectClient worldObject, out VoxelHit hit, float distance) =>
        QBRaycast.QBHit(ray, worldObject, out hit, distance);

    public static List<VoxelHit> QBHitAll(Ray ray, float distance, HashSet<int>? ignore, int layerMask) =>
        QBRaycast.QBHitAll(ray, distance, layerMask, ignore);

    public static bool QBSphereCast(Ray ray, float radius, out VoxelHit hit, float distance, HashSet<int>? ignore, int layerMask) =>
        QBElipsoidCast(ray, new(radius), distance, out hit, ignore, layerMask);

    public static List<VoxelHit> QBSphereCastAll(Ray ray, float radius, float distance, HashSet<int>? ignore, int layerMask) =>
        QBElipsoidCastAll(ray, new(radius), distance, ignore, layerMask);

    public static bool QBElipsoidCast(Ray ray, Vector3 radius, float distance, out VoxelHit hit, HashSet<int>? ignore, int layerMask) =>
        QBSweptElipsoidCheck.QBElipsoidCast(ray, radius, Quaternion.Identity, distance, out hit, ignore, layerMask);

    public static List<VoxelHit> QBElipsoidCastAll(Ray ray, Vector3 radius, float distance, HashSet<int>? ignore, int layerMask) =>
        QBSweptElipsoidCheck.QBElipsoidCastAll(ray, radius, Quaternion.Identity, distance, ignore, layerMask);

    /// <summary>Casts the ellipsoid that fills a box in a scene object's local space. The ray starts at the object's position.</summary>
    public static bool QBElipsoidCast(
        Ray ray, Transform transform, Bounds localBounds, float distance, out VoxelHit hit, HashSet<int>? ignore, int layerMask) =>
        QBSweptElipsoidCheck.QBElipsoidCast(
            Shift(ray, transform, localBounds), localBounds.Extents * transform.LocalScale, transform.Rotation, distance, out hit,
            ignore, layerMask);

    /// <inheritdoc cref="QBElipsoidCast(Ray, Transform, Bounds, float, out VoxelHit, HashSet{int}?, int)"/>
    public static List<VoxelHit> QBElipsoidCastAll(Ray ray, Transform transform, Bounds localBounds, float distance,
        HashSet<int>? ignore, int layerMask) =>
        QBSweptElipsoidCheck.QBElipsoidCastAll(
            Shift(ray, transform, localBounds), localBounds.Extents * transform.LocalScale, transform.Rotation, distance,
            ignore, layerMask);

    /// <summary>Finds the cubes that an ellipsoid overlaps. The caller owns the returned list.</summary>
    public static List<QBOverlapResult> ElipsoidOverlapSector(Vector3 position, Quaternion rotation, Vector3 radius,
        HashSet<int>? ignore, int layerMask) =>
        QBElipsoidOverlapCheck.ElipsoidOverlapCheckSector(radius, position, rotation, layerMask, ignore);

    static Ray Shift(Ray ray, Transform transform, Bounds localBounds) =>
        ray with { Origin = ray.Origin + transform.ToWorld(localBounds.Center) - transform.Position };
}
