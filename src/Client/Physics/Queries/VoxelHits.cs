using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>Creates hits on colliders that aren't cube models, and maintains lists with one hit per world object.</summary>
static class VoxelHits
{
    /// <summary>Gets the world object that a collider belongs to; null if it is ignored or there is none.</summary>
    internal static QBWorldObjectClient? OwnerOf(Collider collider, HashSet<int>? ignore) =>
        QBWorldObjectClientManager.GetQBObject(collider.Transform) is { } owner && ignore?.Contains(owner.Id) != true ? owner : null;

    internal static VoxelHit ToHit(in RayHit hit, QBWorldObjectClient owner) => new()
    {
        Point = hit.Point,
        Normal = hit.Normal,
        WoId = owner.Id,
        Distance = hit.Distance,
        Collider = hit.Collider,
        Transform = hit.Collider.Transform,
        InteractionFlags = owner.InteractionFlags,
    };

    /// <summary>Adds a hit, or replaces the hit on the same object if the new one is nearer.</summary>
    internal static void Add(List<VoxelHit> hits, in VoxelHit hit)
    {
        for (int i = 0; i < hits.Count; i++)
        {
            if (hits[i].WoId != hit.WoId)
                continue;
            if (hit.Distance < hits[i].Distance)
                hits[i] = hit;
            return;
        }
        hits.Add(hit);
    }

    internal static void Sort(List<VoxelHit> hits) => hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
}
