/*
 * Each update places the camera behind the avatar's head, along the rotation that Enter or Reset
 * has set, and as far back as obstacles allow. The distance reached carries over to the next
 * update.
 */
namespace Pavuro.Client.Cameras;

/// <summary>Follows an avatar that is a ghost or waits to be revived. The player can't turn it.</summary>
public sealed class GhostCamera : AvatarCamera
{
    const float TransitionTime = 0.5f, DistanceStrength = 2, FollowRotationSpeed = 2;
    static readonly Vector3 avatarHeadOffset = new(0, 1.5f, 0);

    float distance = 5;

    /// <summary>The point looked at, relative to the head.</summary>
    public Vector3 Offset { get; set; }

    public float DesiredDistance { get; set; } = 5;

    public override CameraType CameraType => CameraType.GhostCamera;

    public override void Enter(QBCameraController camController)
    {
        // Only the rotation has a lasting effect, because the next update computes the position
        // anew. Without a revive view, the camera keeps its rotation.
        if (AvatarLocal.ReviveView is { } view)
            Transform.SetPose(view.Position, view.Rotation);
    }

    public override void Exit(QBCameraController camController) => Manager.StartTransitionCam(TransitionTime, soft: false);

    public override void Reset() => Transform.Rotation = AvatarLocal.Transform.Rotation;

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        distance = Numbers.Lerp(distance, DesiredDistance, TunedFrame.Share(DistanceStrength));
        // Yaw alone turns the offset, so a pitched view doesn't tilt it.
        var heading = Rotations.AngleAxis(Transform.Angles.Y, Vector3.UnitY);
        var lookAt = Vector3.Transform(Offset, heading);
        var line = new FollowView(AvatarLocal.Transform.Position + avatarHeadOffset, lookAt, lookAt, Transform.Forward, DesiredDistance);
        float share = line.Free(distance / DesiredDistance, CameraRadius, IgnoreAvatarId);
        // Storing the shortened distance makes the camera ease back out instead of jumping.
        // Blocked at 2 of 5, the share is 0.4, and the next update starts from 2.
        distance = DesiredDistance * share;
        Transform.Position = line.Position(share);
        base.UpdateCamera(camController, targetTransform);
    }
}
