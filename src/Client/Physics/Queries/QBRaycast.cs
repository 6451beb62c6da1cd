namespace Pavuro.Client.Physics;

/// <summary>Rays through the world: cube models are hit on the faces of their cubes, everything else on its collider.</summary>
static class QBRaycast
{
    static readonly List<VoxelHit> voxelHits = [];

    internal static bool QBHit(Ray ray, out VoxelHit hit, float distance, int layerMask, HashSet<int>? ignore)
    {
        var search = new Nearest(ray, distance, ignore);
        if (ray.Direction != Vector3.Zero)
            Colliders.VisitAlong(ray, Vector3.Zero, distance, layerMask, ref search);
        return search.Read(out hit);
    }

    /// <summary>The nearest hit on each world object. The list serves again for the next question.</summary>
    internal static List<VoxelHit> QBHitAll(Ray ray, float distance, int layerMask, HashSet<int>? ignore)
    {
        voxelHits.Clear();
        var search = new All(ray, distance, ignore);
        if (ray.Direction != Vector3.Zero)
            Colliders.VisitAlong(ray, Vector3.Zero, distance, layerMask, ref search);
        VoxelHits.Sort(voxelHits);
        return voxelHits;
    }

    /// <summary>One world object alone: the nearest of a cube model's chunks, or its own collider.</summary>
    internal static bool QBHit(Ray ray, QBWorldObjectClient worldObject, out VoxelHit hit, float distance)
    {
        hit = default;
        if (worldObject is ICubeModelCollider model)
        {
            var nearest = new CubeContact { Distance = float.PositiveInfinity };
            foreach (var (_, chunk) in model.ChunkInstances)
                if (chunk.Collider.Meaning is ChunkShape shape)
                    shape.Cast(ray, distance, ref nearest);
            if (nearest.Shape is null)
                return false;
            nearest.Read(ray.At(nearest.Distance), out hit);
            return true;
        }
        if (worldObject.Collider.OrNone() is not { } collider)
        {
            Log.Warning($"No collider on wo of type {worldObject.GetType().Name}");
            Log.Warning("Maybe a recursive check of the children is needed");
            return false;
        }
        if (!Colliders.RayCast(collider, ray, distance, out var found))
            return false;
        hit = VoxelHits.ToHit(found, worldObject);
        return true;
    }

    struct Nearest(Ray ray, float distance, HashSet<int>? ignore) : IColliderVisitor
    {
        CubeContact cube = new() { Distance = float.PositiveInfinity };

        /// <summary>Nearer than the cube.</summary>
        Collider? other;

        public bool Visit(Collider collider)
        {
            if (collider.Meaning is ChunkShape chunk)
            {
                if (chunk.IsMet(ignore) && chunk.Cast(in ray, distance, ref cube))
                    (distance, other) = (cube.Distance, null);
            }
            else if (Colliders.RayCast(collider, ray, distance, out var hit) && VoxelHits.OwnerOf(collider, ignore) is not null)
            {
                (distance, other) = (hit.Distance, collider);
            }
            return true;
        }

        public readonly bool Read(out VoxelHit hit)
        {
            if (other is not null)
            {
                Colliders.RayCast(other, ray, distance + 1, out var found);
                hit = VoxelHits.ToHit(found, VoxelHits.OwnerOf(other, ignore)!);
                return true;
            }
            if (cube.Shape is null)
            {
                hit = default;
                return false;
            }
            cube.Read(ray.At(cube.Distance), out hit);
            return true;
        }
    }

    readonly struct All(Ray ray, float distance, HashSet<int>? ignore) : IColliderVisitor
    {
        public bool Visit(Collider collider)
        {
            var search = new Nearest(ray, distance, ignore);
            search.Visit(collider);
            if (search.Read(out var hit))
                VoxelHits.Add(voxelHits, hit);
            return true;
        }
    }
}
