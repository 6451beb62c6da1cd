using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Items;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Finds the object under the pointer. Finds nothing while the pointer is over the UI.</summary>
public static class EditModeObjectPicker
{
    public const int DefaultMask = ~(int)(LayerFlags.IgnoreRaycast | LayerFlags.Hidden);

    /// <summary>Rays that start inside a shape hit it immediately.</summary>
    const float InsideDistance = 0.001f;

    /// <summary>Whether the pointer is over the UI, or its clicks have another purpose at the moment.</summary>
    internal static bool IsPointerElsewhere => QBInputWrapper.IsAllInputSuppressed || Interface.IsPointerOver;

    /// <summary>The ray from the camera through the pointer.</summary>
    public static Ray PointerRay => RayThrough(Input.PointerPosition);

    public static Ray RayThrough(Vector2 pixel) => MainCameraManager.Instance.MainCamera.ScreenToRay(pixel);

    /// <summary>Finds the nearest object in the world. Objects behind the draw plane can't be picked.</summary>
    /// <param name="ignore">Ids of objects to ignore.</param>
    public static bool Pick(out VoxelHit hit, HashSet<int>? ignore = null, int layerMask = DefaultMask)
    {
        hit = default;
        if (QBGameControllerBase.JoinState != QBJoinState.Playing || IsPointerElsewhere)
            return false;
        var ray = PointerRay;
        float distance = DrawPlane.Pick(ray, out var point) ? Vector3.Distance(ray.Origin, point) : float.PositiveInfinity;
        if (!CollisionDetection.QBHit(ray, out hit, distance, ignore, layerMask))
            return false;
        if (!IsPassed(hit))
            return true;
        var passed = ignore is null ? [] : new HashSet<int>(ignore);
        while (passed.Add(hit.WoId))
        {
            if (!CollisionDetection.QBHit(ray, out hit, distance, passed, layerMask))
                return false;
            if (!IsPassed(hit))
                return true;
        }
        return false;
    }

    /// <summary>Whether the hit object can be picked up.</summary>
    public static bool IsHitPickup(in VoxelHit hit) => QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId) is QBPickupItemBase;

    /// <summary>
    /// Whether to pick the object behind this one. Objects that contain the camera, such as a spawn point, aren't visible from the inside.
    /// Other builders can't be selected, and often fly or walk between the camera and an object.
    /// </summary>
    static bool IsPassed(in VoxelHit hit) =>
        hit.Distance <= InsideDistance || QBGameControllerBase.WOCM.GetWorldObjectClient(hit.WoId) is QBBuildModeAvatar or QBAvatar;

    /// <summary>The cube of a model under the pointer, with the nearest face, edge and corner. Other objects don't block it.</summary>
    /// <param name="ray">Through the pointer, or through a position that it has passed in this frame.</param>
    public static CubePickingInfo? GetPickingInfo(QBCubeModelBase model, in Ray ray)
    {
        if (IsPointerElsewhere || !CollisionDetection.QBHit(ray, model, out var hit, float.PositiveInfinity))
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
