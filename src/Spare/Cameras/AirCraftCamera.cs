using Pavuro.Client.Cameras;
using Pavuro.Client.Physics;

namespace Pavuro.Spare;

/// <summary>
/// Keeps its place beside a vehicle that flies and turns with it, in front of whatever comes between them. The seat's template says where
/// it begins.
/// </summary>
public sealed class AirCraftCamera : QBPlaymodeCameraBase, IVehicleCamera
{
    Vector3 initialLocalCamPosition;
    float baseDistanceFromLookAt;

    /// <summary>The point of the vehicle that it goes with.</summary>
    public required Transform LookAt { get; set; }

    /// <summary>Its player can't look aside.</summary>
    public float RotationAroundY { get; set; }

    public override CameraType CameraType => CameraType.AirCraftCamera;

    public override void Enter(QBCameraController camController)
    {
        AvatarLocal.SetTransparency(1);
        LookAt.LocalRotation = Quaternion.Identity;
        initialLocalCamPosition = LookAt.ToLocal(Transform.Position);
        baseDistanceFromLookAt = Vector3.Distance(LookAt.Position, Transform.Position);
    }

    /// <summary>Whoever gets in next begins where the template has it, and not before a wall that was in its way.</summary>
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
