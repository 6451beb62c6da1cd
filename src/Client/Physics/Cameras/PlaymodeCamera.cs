namespace Pavuro.Client.Physics;

/// <summary>
/// Follows an avatar from behind and above, in front of whatever stands in the way. The point it looks at lags behind when the avatar
/// jumps or falls.
/// </summary>
public abstract partial class PlaymodeCamera : QBPlaymodeCameraBase
{
    readonly SmoothLookAt smoothLookAt = new();

    /// <summary>Metres from the head.</summary>
    public float DistanceToAvatar { get; set; } = 5;

    /// <summary>Of the head, above the avatar's position.</summary>
    public float Height { get; set; } = 1.5f;

    // Degrees of pitch, upwards.

    public float MinimumY { get; set; } = -60;

    public float MaximumY { get; set; } = 60;

    /// <summary>Rate a second with which it comes back out.</summary>
    public float TargetDistanceStrength { get; set; } = 2;

    /// <summary>How eagerly the view turns after an avatar that rises or falls.</summary>
    public float FollowRotationSpeed { get; set; } = 2;

    /// <summary>What it looks at, above the head.</summary>
    public Vector3 LookAtOffset { get; set; } = new(0, 2.5f, 0);

    /// <summary>Degrees for a unit of the mouse's axes.</summary>
    public float MouseSensitivity { get; set; } = 0.25f;

    public TargetRotation TargetRot { get; set; } = null!;

    /// <summary>The look-at point above the head for the avatar's size.</summary>
    protected Vector3 CurrentLookAtOffset { get; set; }

    /// <summary>Small avatars are looked at further down.</summary>
    protected float LookAtScaleCorrection { get; set; } = 1;

    /// <summary>Whom it follows.</summary>
    protected Transform LookAtTransform { get; set; } = null!;

    protected AvatarCameraDistTransparency AvatarCameraDistTransparency { get; private set; } = null!;

    /// <summary>Metres from the head at present.</summary>
    protected float Distance { get; set; }

    public override void Initialize(IFollowedAvatar avatarLocal)
    {
        base.Initialize(avatarLocal);
        LookAtTransform = avatarLocal.Transform;
        AvatarCameraDistTransparency = new(new(0, Height, 0), 4, 1) { OrdinaryDistance = DistanceToAvatar };
    }

    /// <summary>Starts with the view that the camera before it had.</summary>
    public override void Enter(QBCameraController camController)
    {
        LookAtTransform = AvatarLocal.Transform;
        var view = Manager.ProtectedTransform;
        Transform.SetPose(view.Position, view.Rotation);
        TargetRot.SetTargetRotation(view.Rotation);
        Distance = DistanceToAvatar;
        smoothLookAt.Clear();
        AvatarCameraDistTransparency.Restart();
    }

    public override void Resume(QBCameraController camController) => AvatarCameraDistTransparency.Restart();

    public override void Reset()
    {
        Transform.Rotation = AvatarLocal.Transform.Rotation;
        TargetRot.SetTargetRotation(Transform.Rotation);
        smoothLookAt.Clear();
    }

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        Transform.Rotation = TargetRot.GetLerpRotation(Transform.Rotation);
        Distance = Numbers.Lerp(Distance, DistanceToAvatar, TunedFrame.Share(TargetDistanceStrength));
        var line = GetLine();
        float share = line.Free(Distance / DistanceToAvatar, CameraRadius, IgnoreAvatarId);
        Distance = DistanceToAvatar * share;
        Transform.Position = line.Position(share);
        Shake(AvatarLocal.VelocityRelative.Length());
        targetTransform.Position = Transform.Position + ShakeOffset;
        targetTransform.Rotation = line.Correction(share, FollowRotationSpeed) * Transform.Rotation;
        AvatarCameraDistTransparency.Update(AvatarLocal);
    }

    protected override void OnCreate()
    {
        Distance = DistanceToAvatar;
        CurrentLookAtOffset = LookAtOffset;
    }

    FollowView GetLine()
    {
        var heading = Rotations.AngleAxis(Transform.Angles.Y, Vector3.UnitY);
        var ideal = Vector3.Transform(CurrentLookAtOffset, heading) * LookAtScaleCorrection;
        var behind = smoothLookAt.GetCurrentLookAt(AvatarLocal.VelocityRelative);
        return new(LookAtTransform.Position + new Vector3(0, Height, 0), (ideal - behind) * LookAtScaleCorrection, ideal, Transform.Forward, DistanceToAvatar);
    }
}
