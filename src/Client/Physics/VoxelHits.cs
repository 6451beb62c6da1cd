namespace Pavuro.Client.Physics;

/// <summary>Lists with one hit for each world object.</summary>
static class VoxelHits
{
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
