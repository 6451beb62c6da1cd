using System.Runtime.CompilerServices;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>Casts rays through the world. Cube models are hit on the faces of their cubes, everything else on its collider.</summary>
static class QBRaycast
{
    static List<VoxelHit> Found => SessionState.Get<Hits>().Found;

    internal static bool QBHit(in Ray ray, out VoxelHit hit, float distance, int layerMask, HashSet<int>? ignore)
    {
        Nearest search = default;
        search.Begin(in ray, distance, ignore);
        if (ray.Direction != Vector3.Zero)
            Colliders.VisitAlong(ray, Vector3.Zero, ref search.Distance, layerMask, ref search);
        return search.Read(out hit);
    }

    /// <summary>Finds the nearest hit on each world object. The list is reused by the next call.</summary>
    internal static List<VoxelHit> QBHitAll(Ray ray, float distance, int layerMask, HashSet<int>? ignore)
    {
        var found = Found;
        found.Clear();
        var search = new All(ray, distance, ignore);
        if (ray.Direction != Vector3.Zero)
            Colliders.VisitAlong(ray, Vector3.Zero, ref distance, layerMask, ref search);
        VoxelHits.Sort(found);
        return found;
    }

    /// <summary>Checks a single world object: the chunks of a cube model, or the object's own collider.</summary>
    internal static bool QBHit(in Ray ray, QBWorldObjectClient worldObject, out VoxelHit hit, float distance)
    {
        hit = default;
        if (worldObject is ICubeModelCollider model)
        {
            var nearest = new CubeContact { Distance = float.PositiveInfinity };
            foreach (var (_, chunk) in model.ChunkInstances)
                if (chunk.Collider.Meaning is ChunkShape shape)
                    shape.Cast(in ray, distance, ref nearest);
            if (nearest.Shape is null)
                return false;
            nearest.Read(ray.At(nearest.Distance), out hit);
            return true;
        }
        if (worldObject.Collider.OrNull() is not { } collider)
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

    sealed class Hits
    {
        public readonly List<VoxelHit> Found = [];
    }

    struct Nearest : IColliderVisitor
    {
        /// <summary>Distance to the hit found so far, or the maximum distance.</summary>
        public float Distance;

        Ray ray;
        HashSet<int>? ignore;
        CubeContact cube;

        /// <summary>A collider that is nearer than the cube.</summary>
        Collider? other;

        // Written in place and field by field instead of by a constructor. Writing memory as a whole and then reading parts of it, or the
        // reverse, stalls the processor.
        public void Begin(in Ray ray, float distance, HashSet<int>? ignore)
        {
            this.ray = new(ray.Origin, ray.Direction);
            Distance = distance;
            this.ignore = ignore;
            cube.Distance = float.PositiveInfinity;
        }

        public bool Visit(Collider collider, object? meaning)
        {
            if (meaning is not ChunkShape chunk)
                VisitOther(collider);
            else if (chunk.IsMet(ignore) && chunk.Cast(in ray, Distance, ref cube))
                (Distance, other) = (cube.Distance, null);
            return true;
        }

        public readonly bool Read(out VoxelHit hit)
        {
            if (other != null)
            {
                ReadOther(out hit);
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

        // These two are separate methods so that rays which only hit cubes don't have to clear the stack space for their variables.

        [MethodImpl(MethodImplOptions.NoInlining)]
        void VisitOther(Collider collider)
        {
            if (Colliders.RayCast(collider, ray, Distance, out var hit) && VoxelHits.OwnerOf(collider, ignore) is not null)
                (Distance, other) = (hit.Distance, collider);
        }

        [MethodImpl(MethodImplOptions.NoInlining)]
        readonly void ReadOther(out VoxelHit hit)
        {
            Colliders.RayCast(other!, ray, Distance + 1, out var found);
            hit = VoxelHits.ToHit(found, VoxelHits.OwnerOf(other!, ignore)!);
        }
    }

    readonly struct All(Ray ray, float distance, HashSet<int>? ignore) : IColliderVisitor
    {
        public bool Visit(Collider collider, object? meaning)
        {
            Nearest search = default;
            search.Begin(in ray, distance, ignore);
            search.Visit(collider, meaning);
            if (search.Read(out var hit))
                VoxelHits.Add(Found, hit);
            return true;
        }
    }
}
