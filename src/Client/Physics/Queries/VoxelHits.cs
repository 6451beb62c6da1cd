using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Physics;

/// <summary>Hits on colliders that are no cube models, and lists with one hit for each world object.</summary>
static class VoxelHits
{
    /// <summary>The world object to which a collider belongs, unless it is to be ignored. What belongs to none is met by nobody.</summary>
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

    /// <summary>Of two hits on one object the nearer one stays.</summary>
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
