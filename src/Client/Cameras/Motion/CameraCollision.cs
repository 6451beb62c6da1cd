using Pavuro.Client.Physics;

namespace Pavuro.Client.Cameras;

/// <summary>Keeps cameras out of walls.</summary>
public static class CameraCollision
{
    const float VerySmallDistance = 0.005f;

    /// <summary>Whether something solid is between a target and its camera. If so, also returns where the camera touches it.</summary>
    public static bool Collide(out Vector3 newPos, float cameraRadius, Vector3 targetPosition, Vector3 cameraPosition,
        HashSet<int>? ignoreIDs)
    {
        newPos = cameraPosition;
        float length = Vector3.Distance(targetPosition, cameraPosition);
        float free = FreeWay(targetPosition, cameraPosition, cameraRadius, ignoreIDs);
        if (free >= length)
            return false;
        newPos = Vector3.Lerp(targetPosition, cameraPosition, MathF.Min(1, (free + VerySmallDistance) / length));
        return true;
    }

    /// <summary>
    /// Whether the obstacle is only a post, a trunk or a rail, and the camera has room behind it. Such objects pass through the view faster
    /// than the camera could avoid them.
    /// </summary>
    internal static bool IsThin(Vector3 head, Vector3 camera, float radius, HashSet<int> ignoreIDs)
    {
        const float AtHead = 0.35f, AtCamera = 0.9f;
        var forward = Vectors.Normalize(head - camera);
        var right = Vectors.Normalize(Vector3.Cross(Vector3.UnitY, forward));
        return (IsFreeBeside(right) || IsFreeBeside(Vector3.Cross(forward, right)))
            && !QBElipsoidOverlapCheck.ElipsoidOverlapCheckBool(new(radius), camera, Quaternion.Identity,
                (int)LayerFlags.Default, ignoreIDs);

        bool IsFreeBeside(Vector3 side) =>
            IsFree(head + side * AtHead, camera + side * AtCamera) && IsFree(head - side * AtHead, camera - side * AtCamera);

        bool IsFree(Vector3 from, Vector3 to)
        {
            float length = Vector3.Distance(from, to);
            return !CollisionDetection.QBHit(new(from, (to - from) / length), out _, length, ignoreIDs, (int)LayerFlags.Default);
        }
    }

    /// <summary>How far a sphere can move from one point towards another.</summary>
    internal static float FreeWay(Vector3 from, Vector3 to, float radius, HashSet<int>? ignoreIDs)
    {
        float free = Vector3.Distance(from, to);
        if (free < VerySmallDistance)
            return free;
        var ray = new Ray(from, (to - from) / free);
        if (CollisionDetection.QBSphereCast(ray, radius, out var hit, free, ignoreIDs, (int)LayerFlags.Default) && hit.Distance > 0)
            free = hit.Distance;
        // A sphere cast ignores objects that it touches at its start, and everything behind them. A ray cast doesn't.
        if (CollisionDetection.QBHit(ray, out hit, free + radius, ignoreIDs, (int)LayerFlags.Default))
            free = Math.Clamp(hit.Distance - radius, 0, free);
        return free;
    }
}
