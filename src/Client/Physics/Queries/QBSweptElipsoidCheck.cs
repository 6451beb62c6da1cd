/*
 * Sweeps an ellipsoid through the colliders along its path and reports either the nearest hit or
 * one hit per world object. Both casts first reject impossible input, then pass a visitor to
 * Colliders.VisitAlong. Nearest keeps the best cube contact and the best hit on another collider
 * side by side, and Read chooses between them at the end. All runs a fresh Nearest on each
 * collider and merges the outcome into a list that the session shares.
 */
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>
/// Casts an ellipsoid along a straight line. Cube models are hit on their cubes. Other colliders only support spheres, so the ellipsoid is
/// approximated by a row of them.
/// </summary>
static class QBSweptElipsoidCheck
{
    static List<VoxelHit> Found => SessionState.Get<Hits>().Found;

    internal static bool QBElipsoidCast(
        Ray ray, Vector3 radius, Quaternion rotation, float distance, out VoxelHit hit, HashSet<int>? ignore, int layerMask)
    {
        var search = new Nearest(ray, radius, rotation, distance, ignore);
        if (IsPossible(ray, radius, distance))
            Colliders.VisitAlong(ray, Extents(radius, rotation), ref distance, layerMask, ref search);
        return search.Read(out hit);
    }

    /// <summary>Finds the nearest hit on each world object. The list is reused by the next call.</summary>
    internal static List<VoxelHit> QBElipsoidCastAll(Ray ray, Vector3 radius, Quaternion rotation, float distance,
        HashSet<int>? ignore, int layerMask)
    {
        var found = Found;
        // All adds to this same list through the property, so it has to be empty before the visit
        // starts.
        found.Clear();
        var search = new All(ray, radius, rotation, distance, ignore);
        if (IsPossible(ray, radius, distance))
            Colliders.VisitAlong(ray, Extents(radius, rotation), ref distance, layerMask, ref search);
        VoxelHits.Sort(found);
        return found;
    }

    /// <summary>
    /// If this fails, no collider is visited and the result is no hit. Positive radii also keep the
    /// division by the thickness in CastBalls valid.
    /// </summary>
    static bool IsPossible(Ray ray, Vector3 radius, float distance) =>
        ray.Direction != Vector3.Zero && radius.X > 0 && radius.Y > 0 && radius.Z > 0 && distance > 0 && float.IsFinite(distance);

    /// <summary>
    /// A rotated ellipsoid gets its longest radius on each axis, which encloses it in any
    /// orientation.
    /// </summary>
    static Vector3 Extents(Vector3 radius, Quaternion rotation) => rotation.IsIdentity ? radius : new(Vectors.MaxComponent(radius));

    /// <summary>Casts a row of spheres along the longest axis, with the radius of the shortest one.</summary>
    static bool CastBalls(Collider collider, Ray ray, Vector3 radius, Quaternion rotation, float distance, out RayHit nearest)
    {
        nearest = default;
        float thick = MathF.Min(radius.X, MathF.Min(radius.Y, radius.Z)), longest = Vectors.MaxComponent(radius), line = longest - thick;
        var axis = Vector3.Transform(longest == radius.Y ? Vector3.UnitY : longest == radius.X ? Vector3.UnitX : Vector3.UnitZ, rotation);
        int balls = 1 + (int)MathF.Ceiling(2 * line / thick);
        bool found = false;
        // Each accepted hit shortens the distance, so later balls are only cast as far as the
        // nearest hit so far.
        for (int i = 0; i < balls; i++)
        {
            var shift = balls == 1 ? Vector3.Zero : axis * (line * (2f * i / (balls - 1) - 1));
            // Objects that are already touching may move away from or along the collider.
            if (!Colliders.SphereCast(collider, ray with { Origin = ray.Origin + shift }, thick, distance, out var hit)
                || Vector3.Dot(ray.Direction, hit.Normal) >= 0)
                continue;
            (nearest, distance, found) = (hit, hit.Distance, true);
        }
        return found;
    }

    sealed class Hits
    {
        public readonly List<VoxelHit> Found = [];
    }

    struct Nearest(Ray ray, Vector3 radius, Quaternion rotation, float distance, HashSet<int>? ignore) : IColliderVisitor
    {
        /// <summary>
        /// Starts at the maximum distance, which therefore also limits the first cast against
        /// another collider while that side is still at infinity.
        /// </summary>
        CubeContact cube = new() { Distance = distance };
        RayHit other = new() { Distance = float.PositiveInfinity };
        QBWorldObjectClient? otherOwner;

        public bool Visit(Collider collider, object? meaning)
        {
            if (meaning is ChunkShape chunk)
            {
                if (chunk.IsMet(ignore))
                    chunk.Sweep(ray, radius, rotation, distance, ref cube);
            }
            else if (CastBalls(collider, ray, radius, rotation, MathF.Min(cube.Distance, other.Distance), out var hit)
                && VoxelHits.OwnerOf(collider, ignore) is { } owner)
            {
                (other, otherOwner) = (hit, owner);
            }
            return true;
        }

        public readonly bool Read(out VoxelHit hit)
        {
            // Cube sweeps aren't limited by the other hit, so the two are compared here: with
            // another collider at 4 and a cube at 3, the cube wins. A tie goes to the other
            // collider.
            if (otherOwner is not null && other.Distance <= cube.Distance)
                hit = VoxelHits.ToHit(other, otherOwner);
            else if (cube.Shape is not null)
                cube.Read(cube.Point, out hit);
            else
                hit = default;
            return hit.Collider != null;
        }
    }

    readonly struct All(Ray ray, Vector3 radius, Quaternion rotation, float distance, HashSet<int>? ignore) : IColliderVisitor
    {
        public bool Visit(Collider collider, object? meaning)
        {
            // A search shared between colliders would let a near object hide those behind it.
            // Chunks of one model are merged by VoxelHits.Add, which keeps the nearer hit.
            var search = new Nearest(ray, radius, rotation, distance, ignore);
            search.Visit(collider, meaning);
            if (search.Read(out var hit))
                VoxelHits.Add(Found, hit);
            return true;
        }
    }
}
