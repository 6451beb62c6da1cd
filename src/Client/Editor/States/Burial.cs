using Pavuro.Client.Cameras;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>What goes level into a slope: nobody would find it there again.</summary>
static class Burial
{
    /// <summary>Up to here the normal of a wall rises.</summary>
    const float SteepNormal = 0.5f;

    /// <summary>What ends so near below the surface, as a share of the thing, isn't seen either.</summary>
    const float Flush = 0.01f;

    /// <summary>In metres: as good as a point.</summary>
    const float Speck = 0.001f;

    static QBCubeModelPrototypeTerrain? Ground => QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>();

    /// <summary>Nothing of it is out of the ground.</summary>
    internal static bool IsBuried(QBWorldObjectClient wo)
    {
        var middle = wo.WorldPivot;
        return Ground is { } ground && wo.GetBoundsCornersWorld(BoundsContext.Insert).Append(middle)
            .All(corner => Covers(ground, Vector3.Lerp(corner, middle, Flush)));
    }

    /// <summary>It comes to stand on the ground where the builder sees it shine through, and before a wall as low as it was.</summary>
    internal static void Unearth(QBWorldObjectClient wo, float gridSize)
    {
        var (ground, eye, level) = (Ground!, MainCameraManager.Instance.Transform.Position, wo.WorldPosition.Y);
        if (!CollisionDetection.QBHit(new(eye, Vector3.Normalize(wo.WorldPivot - eye)), ground, out var hit, float.PositiveInfinity))
            return;
        var place = ESInsert.GetPlaceOn(wo, hit.Point, hit.Normal);
        var outwards = hit.Normal.Y < SteepNormal ? hit.Normal : Vector3.UnitY;
        // The place of a group or a model may lie beside all that is seen of it.
        var middle = wo.WorldPivot - wo.WorldPosition;
        if (outwards != Vector3.UnitY && place.Y > level)
            place = CollisionDetection.QBHit(new(place + middle, -Vector3.UnitY), ground, out hit, place.Y - level)
                ? ESInsert.GetPlaceOn(wo, hit.Point, hit.Normal)
                : place with { Y = level };
        wo.SyncPos = wo.GetClosestGridPoint(gridSize, place);
        // The grid may have pulled a flat one in again.
        if (IsBuried(wo))
            wo.SyncPos += gridSize * outwards;
    }

    static bool Covers(QBCubeModelBase ground, Vector3 point) => QBElipsoidOverlapCheck
        .ElipsoidOverlapCheckSector(new(Speck), point, Quaternion.Identity, (int)LayerFlags.Default, null)
        .Exists(found => found.WoId == ground.Id);
}
