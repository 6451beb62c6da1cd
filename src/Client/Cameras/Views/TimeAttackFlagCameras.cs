using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>Looks past a point from some way off. The avatar's mode turns it.</summary>
public abstract class TimeAttackFlagCamera : AvatarCamera
{
    const float TransitionTime = 0.5f;

    /// <summary>From the point that it looks at, in its own rotation.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Of that point.</summary>
    public float Height { get; set; } = 1;

    protected abstract Vector3 Target { get; }

    public override void Enter(QBCameraController camController) => Manager.StartTransitionCam(TransitionTime, soft: false);

    public override void Exit(QBCameraController camController) => Manager.StartTransitionCam(TransitionTime, soft: false);

    public override void Reset() => Transform.Rotation = Quaternion.Identity;

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        var look = Target + new Vector3(0, Height, 0);
        CameraCollision.Collide(out var position, CameraRadius, look, look + Transform.DirectionToWorld(Offset), IgnoreAvatarId);
        Transform.Position = position;
        base.UpdateCamera(camController, targetTransform);
    }
}

/// <summary>Stands behind the avatar while it waits for its run.</summary>
public sealed class TimeAttackFlagCountdownCamera : TimeAttackFlagCamera
{
    public override CameraType CameraType => CameraType.TimeAttackFlagCountdownCamera;

    protected override Vector3 Target => AvatarLocal.Transform.Position;
}

/// <summary>Circles the flag that the avatar has reached.</summary>
public sealed class TimeAttackFlagDebriefingCamera : TimeAttackFlagCamera
{
    Vector3 flag;

    public override CameraType CameraType => CameraType.TimeAttackFlagDebriefingCamera;

    protected override Vector3 Target => flag;

    public override void Enter(QBCameraController camController)
    {
        base.Enter(camController);
        var avatar = AvatarLocal.Transform.Position;
        flag = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.TimeAttackFlag).MinBy(wo => Vector3.DistanceSquared(wo.WorldPosition, avatar))?.WorldPosition ?? avatar;
    }
}
