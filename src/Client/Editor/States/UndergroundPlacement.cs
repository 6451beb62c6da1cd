using Pavuro.Client.Cameras;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Moves objects out of the terrain, because builders wouldn't find them there again.</summary>
static class UndergroundPlacement
{
    /// <summary>Maximum upward component of a wall's normal.</summary>
    const float SteepNormal = 0.5f;

    /// <summary>Objects that end so close below the surface aren't visible either. Relative to the object's size.</summary>
    const float Flush = 0.01f;

    /// <summary>In meters. Small enough to stand for a point.</summary>
    const float Speck = 0.001f;

    static QBCubeModelPrototypeTerrain? Ground => QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>();

    /// <summary>Whether the object is completely inside the terrain.</summary>
    internal static bool IsBuried(QBWorldObjectClient wo)
    {
        var middle = wo.WorldPivot;
        return Ground is { } ground && wo.GetBoundsCornersWorld(BoundsContext.Insert).Append(middle)
            .All(corner => Covers(ground, Vector3.Lerp(corner, middle, Flush)));
    }

    /// <summary>
    /// Moves the object to the surface where the builder sees it shine through. In front of a wall, it keeps its height if possible.
    /// </summary>
    internal static void Unearth(QBWorldObjectClient wo, float gridSize)
    {
        var (ground, eye, level) = (Ground!, MainCameraManager.Instance.Transform.Position, wo.WorldPosition.Y);
        if (!CollisionDetection.QBHit(new(eye, Vector3.Normalize(wo.WorldPivot - eye)), ground, out var hit, float.PositiveInfinity))
            return;
        var place = ESInsert.GetPlaceOn(wo, hit.Point, hit.Normal);
        var outwards = hit.Normal.Y < SteepNormal ? hit.Normal : Vector3.UnitY;
        // The position of a group or model can be outside its visible parts.
        var middle = wo.WorldPivot - wo.WorldPosition;
        if (outwards != Vector3.UnitY && place.Y > level)
            place = CollisionDetection.QBHit(new(place + middle, -Vector3.UnitY), ground, out hit, place.Y - level)
                ? ESInsert.GetPlaceOn(wo, hit.Point, hit.Normal)
                : place with { Y = level };
        wo.SyncPos = wo.GetClosestGridPoint(gridSize, place);
        // Grid snapping may have pulled a flat object back into the terrain.
        if (IsBuried(wo))
            wo.SyncPos += gridSize * outwards;
    }

    static bool Covers(QBCubeModelBase ground, Vector3 point) => QBElipsoidOverlapCheck
        .ElipsoidOverlapCheckSector(new(Speck), point, Quaternion.Identity, (int)LayerFlags.Default, null)
        .Exists(found => found.WoId == ground.Id);
}
