namespace Pavuro.Client.Cameras;

/// <summary>
/// Follows an avatar from behind and above, and stays in front of obstacles. The point looked at lags behind when the avatar jumps or
/// falls.
/// </summary>
public abstract partial class PlaymodeCamera : QBPlaymodeCameraBase
{
    readonly SmoothLookAt smoothLookAt = new();
    readonly HeadSmoothing headSmoothing = new();
    readonly JumpSmoothing jumpSmoothing = new();

    /// <summary>
    /// Current values of the composition. They follow the settings below smoothly, so that the avatar can be seen growing.
    /// </summary>
    float fullDistance, height, lookAtCorrection;

    float hidden;

    Vector3 lookAtOffset;

    /// <summary>In meters from the head.</summary>
    public float DistanceToAvatar { get; set; } = 5;

    /// <summary>Height of the head above the avatar's position.</summary>
    public float Height { get; set; } = 1.5f;

    // In degrees of pitch, upward.

    public float MinimumY { get; set; } = -60;

    public float MaximumY { get; set; } = 60;

    /// <summary>Rate per second at which the camera moves back to its normal distance.</summary>
    public float TargetDistanceStrength { get; set; } = 2;

    /// <summary>How fast the view turns after an avatar that rises or falls.</summary>
    public float FollowRotationSpeed { get; set; } = 2;

    /// <summary>The point looked at, relative to the head.</summary>
    public Vector3 LookAtOffset { get; set; } = new(0, 2.5f, 0);

    /// <summary>In degrees per unit of the mouse's axes.</summary>
    public float MouseSensitivity { get; set; } = 0.25f;

    public required TargetRotation TargetRot { get; set; }

    /// <summary>The point looked at, relative to the head, for the avatar's current size.</summary>
    protected Vector3 CurrentLookAtOffset { get; set; }

    /// <summary>Sideways offset in meters, to look past the avatar's head.</summary>
    protected virtual Vector3 Aside => default;

    /// <summary>Factor that lowers the point looked at for small avatars.</summary>
    protected float LookAtScaleCorrection { get; set; } = 1;

    /// <summary>The object that the camera follows.</summary>
    protected Transform LookAtTransform { get; set; } = null!;

    protected AvatarCameraDistTransparency AvatarCameraDistTransparency { get; private set; } = null!;

    /// <summary>Current distance from the head in meters.</summary>
    protected float Distance { get; set; }

    public override void Initialize(IFollowedAvatar avatarLocal)
    {
        base.Initialize(avatarLocal);
        LookAtTransform = avatarLocal.Transform;
        AvatarCameraDistTransparency = new(new(0, Height, 0), 4, 1) { OrdinaryDistance = DistanceToAvatar };
    }

    /// <summary>Starts with the view of the previous camera.</summary>
    public override void Enter(QBCameraController camController)
    {
        LookAtTransform = AvatarLocal.Transform;
        var view = Manager.ProtectedTransform;
        Transform.SetPose(view.Position, view.Rotation);
        TargetRot.SetTargetRotation(view.Rotation);
        Distance = DistanceToAvatar;
        Compose(1);
        OnTargetMoved();
        AvatarCameraDistTransparency.Restart();
    }

    /// <summary>The avatar may have moved on meanwhile, for example on a lift.</summary>
    public override void Resume(QBCameraController camController)
    {
        OnTargetMoved();
        AvatarCameraDistTransparency.Restart();
    }

    public override void Reset()
    {
        Transform.Rotation = AvatarLocal.Transform.Rotation;
        TargetRot.SetTargetRotation(Transform.Rotation);
        OnTargetMoved();
    }

    public override void OnTargetMoved()
    {
        smoothLookAt.Clear();
        headSmoothing.Clear();
        jumpSmoothing.Clear();
    }

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        Transform.Rotation = TargetRot.GetLerpRotation(Transform.Rotation);
        float step = TunedFrame.Share(TargetDistanceStrength);
        Distance = Numbers.Lerp(Distance, DistanceToAvatar, step);
        Compose(step);
        var line = GetLine();
        float share = line.FreeButForThin(Distance / fullDistance, CameraRadius, IgnoreAvatarId, ref hidden);
        Distance = fullDistance * share;
        Transform.Position = line.Position(share);
        Shake(AvatarLocal.VelocityRelative.Length());
        targetTransform.Position = Transform.Position + ShakeOffset;
        targetTransform.Rotation = line.Correction(share, FollowRotationSpeed) * Transform.Rotation;
    }

    public override void OnViewSettled() => AvatarCameraDistTransparency.Update(AvatarLocal);

    protected override void OnCreate()
    {
        Distance = DistanceToAvatar;
        CurrentLookAtOffset = LookAtOffset;
        Compose(1);
    }

    /// <summary>The point from which the camera moves back as far as there is room.</summary>
    /// <param name="height">In meters above the object that the camera follows.</param>
    protected virtual Vector3 FindHead(float height) => LookAtTransform.Position + new Vector3(0, height, 0);

    void Compose(float step)
    {
        fullDistance = Numbers.Lerp(fullDistance, DistanceToAvatar, step);
        height = Numbers.Lerp(height, Height, step);
        lookAtCorrection = Numbers.Lerp(lookAtCorrection, LookAtScaleCorrection, step);
        lookAtOffset = Vector3.Lerp(lookAtOffset, CurrentLookAtOffset + Aside, step);
    }

    FollowView GetLine()
    {
        var heading = Rotations.AngleAxis(Transform.Angles.Y, Vector3.UnitY);
        var body = FindHead(height);
        var head = jumpSmoothing.Follow(body, AvatarLocal.IsInAir, CameraRadius, IgnoreAvatarId);
        head = Framing.Keep(body, headSmoothing.Follow(head, CameraRadius, IgnoreAvatarId), fullDistance);
        var ideal = Vector3.Transform(lookAtOffset, heading) * lookAtCorrection;
        var behind = smoothLookAt.GetCurrentLookAt(AvatarLocal.VelocityRelative);
        return new(head, (ideal - behind) * lookAtCorrection, ideal, Transform.Forward, fullDistance);
    }
}
