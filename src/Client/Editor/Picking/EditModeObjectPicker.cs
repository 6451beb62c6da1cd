using Pavuro.Client.Cameras;
using Pavuro.Client.Items;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>What lies under the pointer. Nothing does while it is over a screen.</summary>
public static class EditModeObjectPicker
{
    public const int DefaultMask = ~(int)(LayerFlags.IgnoreRaycast | LayerFlags.Hidden);

    /// <summary>A ray that begins inside a shape hits it at once.</summary>
    const float InsideDistance = 0.001f;

    static bool IsPointerElsewhere => QBInputWrapper.IsAllInputSuppressed || Interface.IsPointerOver;

    /// <summary>From the eye through the pointer.</summary>
    public static Ray PointerRay => MainCameraManager.Instance.MainCamera.ScreenToRay(Input.PointerPosition);

    /// <summary>The nearest object of the world. Nobody picks through the draw plane.</summary>
    /// <param name="ignore">Ids of objects.</param>
    public static bool Pick(out VoxelHit hit, HashSet<int>? ignore = null, int layerMask = DefaultMask)
    {
        hit = default;
        if (QBGameControllerBase.JoinState != QBJoinState.Playing || IsPointerElsewhere)
            return false;
        var ray = PointerRay;
        float distance = DrawPlane.Pick(ray, out var point) ? Vector3.Distance(ray.Origin, point) : float.PositiveInfinity;
        if (!CollisionDetection.QBHit(ray, out hit, distance, ignore, layerMask))
            return false;
        if (hit.Distance > InsideDistance)
            return true;

        // The eye is inside something, as of a spawn point: nobody sees that, so what is behind it counts.
        var inside = ignore is null ? [] : new HashSet<int>(ignore);
        while (inside.Add(hit.WoId))
        {
            if (!CollisionDetection.QBHit(ray, out hit, distance, inside, layerMask))
                return false;
            if (hit.Distance > InsideDistance)
                return true;
        }
        return false;
    }

    /// <summary>It is something to be picked up.</summary>
    public static bool IsHitPickup(in VoxelHit hit) => QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId) is QBPickupItemBase;

    /// <summary>
    /// The cube of a model under the pointer, whatever stands before the model, with the face, edge and corner next to it.
    /// </summary>
    public static CubePickingInfo? GetPickingInfo(QBCubeModelBase model)
    {
        if (IsPointerElsewhere || !CollisionDetection.QBHit(PointerRay, model, out var hit, float.PositiveInfinity))
            return null;
        var cube = new Cube(hit.Cube);
        var info = new CubePickingInfo
        {
            Cube = cube, ILocalPos = hit.CubePos, PickedFace = hit.Face, Point = hit.Point, Normal = hit.Normal,
            PickedEdge = Cube.GetEdge(model.SceneObject, cube, hit.Face, hit.Point, hit.CubePos),
        };
        CubeDragging.HoldNearEnds(info, model.SceneObject);
        return info;
    }
}
