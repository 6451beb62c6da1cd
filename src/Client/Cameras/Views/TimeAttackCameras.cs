using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>Shows a point from a side that callers choose, and stays out of walls.</summary>
public abstract class SideCamera : AvatarCamera
{
    const float TransitionTime = 0.5f;

    /// <summary>Relative to the point, in the camera's rotation.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Height of the point above the target.</summary>
    public float Height { get; set; } = 1;

    protected abstract Vector3 Target { get; }

    public override void Enter(QBCameraController camController)
    {
        AvatarLocal.SetTransparency(1);
        Manager.StartTransitionCam(TransitionTime, soft: false);
    }

    public override void Exit(QBCameraController camController) =>
        Manager.StartTransitionCam(TransitionTime, soft: false, entersWorld: true);

    public override void Reset() => Transform.Rotation = Quaternion.Identity;

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        var look = Target + new Vector3(0, Height, 0);
        CameraCollision.Collide(out var position, CameraRadius, look, look + Transform.DirectionToWorld(Offset), IgnoreAvatarId);
        Transform.Position = position;
        base.UpdateCamera(camController, targetTransform);
    }
}

/// <summary>Shows the avatar from behind before its run starts.</summary>
public sealed class TimeAttackFlagCountdownCamera : SideCamera
{
    public override CameraType CameraType => CameraType.TimeAttackFlagCountdownCamera;

    protected override Vector3 Target => AvatarLocal.Transform.Position;
}

/// <summary>Shows the flag that the avatar has reached.</summary>
public sealed class TimeAttackFlagDebriefingCamera : SideCamera
{
    Vector3 flag;

    public override CameraType CameraType => CameraType.TimeAttackFlagDebriefingCamera;

    protected override Vector3 Target => flag;

    public override void Enter(QBCameraController camController)
    {
        base.Enter(camController);
        var avatar = AvatarLocal.Transform.Position;
        flag = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.TimeAttackFlag)
            .MinBy(flag => Vector3.DistanceSquared(flag.WorldPosition, avatar))?.WorldPosition ?? avatar;
    }
}
