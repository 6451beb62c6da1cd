using Pavuro.Client.Cameras;
using Pavuro.Client.Physics;

namespace Pavuro.Spare;

/// <summary>
/// Stays behind a flying vehicle and rotates with it, but in front of obstacles between them. The seat's template sets the start position.
/// </summary>
public sealed class AirCraftCamera : QBPlaymodeCameraBase, IVehicleCamera
{
    Vector3 initialLocalCamPosition;
    float baseDistanceFromLookAt;

    /// <summary>The point of the vehicle that the camera follows.</summary>
    public required Transform LookAt { get; set; }

    /// <summary>Ignored: players can't look to the side.</summary>
    public float RotationAroundY { get; set; }

    public override CameraType CameraType => CameraType.AirCraftCamera;

    public override void Enter(QBCameraController camController)
    {
        AvatarLocal.SetTransparency(1);
        LookAt.LocalRotation = Quaternion.Identity;
        initialLocalCamPosition = LookAt.ToLocal(Transform.Position);
        baseDistanceFromLookAt = Vector3.Distance(LookAt.Position, Transform.Position);
    }

    /// <summary>Resets the position for the next player, in case an obstacle has moved the camera closer.</summary>
    public override void Exit(QBCameraController camController)
    {
        base.Exit(camController);
        Transform.Position = LookAt.ToWorld(initialLocalCamPosition);
    }

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        var lookAtToCamDir = Vectors.Normalize(LookAt.ToWorld(initialLocalCamPosition) - LookAt.Position);
        float distance = baseDistanceFromLookAt;
        if (CollisionDetection.QBSphereCast(new(LookAt.Position, lookAtToCamDir), CameraRadius, out var hit, distance, null,
            (int)LayerFlags.Default))
            distance = Math.Clamp(Vector3.Dot(hit.Point - LookAt.Position, lookAtToCamDir), 0, distance);
        Transform.Position = LookAt.Position + lookAtToCamDir * distance;
        Shake(AvatarLocal.VelocityRelative.Length());
        base.UpdateCamera(camController, targetTransform);
        targetTransform.Position += ShakeOffset;
    }
}
