using Pavuro.Client.Cameras;
using Pavuro.Client.Logic;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Finds the line of a link under the pointer.</summary>
static class LinkPicker
{
    [OutlivesSessions("Is empty but for the time of a query.")]
    static readonly RayHit[] hits = new RayHit[64];

    /// <summary>Returns null if there is none, or if another object is in front of it.</summary>
    /// <param name="thing">The object under the pointer.</param>
    internal static LinkObjectBase? Pick(in VoxelHit thing)
    {
        if (!MainCameraManager.Instance.IsLogicRendered || Interface.IsPointerOver)
            return null;
        float distance = thing.Transform is null ? float.PositiveInfinity : thing.Distance;
        int count = Colliders.RayCast(EditModeObjectPicker.PointerRay, distance, (int)LayerFlags.Logic, hits);
        LinkObjectBase? nearest = null;
        foreach (var hit in hits.AsSpan(0, count))
            if (hit.Distance < distance && hit.Collider.Object.GetAbove<LinkObjectBase>() is { } link)
                (nearest, distance) = (link, hit.Distance);
        Array.Clear(hits, 0, count);
        return nearest;
    }
}
