/*
 * Circles a walking avatar at a set distance, turned by touch. Each frame UpdateCamera eases
 * distance, size and sideways offset, turns the view, places the camera behind the smoothed head
 * and then checks for obstacles. That order matters: the position depends on the new rotation, and
 * the collision check on the feet that UpdatePosition has stored. World settings and avatar
 * scaling set a desired distance, which the current one approaches over the following frames.
 */
namespace Pavuro.Client.Cameras;

/// <summary>The touch-controlled camera of a walking avatar.</summary>
public sealed class AndroidThirdPersonCamera : QBPlaymodeCameraBase, ICameraSettings
{
    const string MouseX = "Mouse X", MouseY = "Mouse Y";
    /// <summary>
    /// The sensitivities are degrees per unit of filtered input, DistanceSpeed is distance per
    /// second.
    /// </summary>
    const float PitchSensitivity = 0.167f, YawSensitivity = 0.208f, BasePitch = 20, OrdinaryDistance = 5, DistanceSpeed = 4,
        OrdinaryRadius = 0.3f;

    /// <summary>Rate per second at which the view follows an avatar that grows or shrinks.</summary>
    const float GrowthRate = 2;

    readonly CameraLerpToDesiredDistance cameraLerpToDesiredDistance = new();
    AvatarCameraDistTransparency avatarCameraDistTransparency = null!;
    /// <summary>
    /// The base is without scale, the desired distance is base times scale, and the current one
    /// moves there evenly. Base 5 at scale 2 gives 10, reached from 5 after 1.25 seconds.
    /// </summary>
    float distanceToAvatarBase = OrdinaryDistance, currentDistanceToAvatar = OrdinaryDistance, desiredDistanceToAvatar = OrdinaryDistance;
    readonly HeadSmoothing headSmoothing = new();
    readonly JumpSmoothing jumpSmoothing = new();
    /// <summary>
    /// The goal, and the eased value that the offsets are multiplied by.
    /// </summary>
    float scale = 1, shownScale = 1;
    Vector3 aside;
    /// <summary>
    /// The avatar's position as the smoothed view sees it, not the actual one.
    /// </summary>
    Vector3 feet;

    public required AxisBias AxisBias { get; set; }

    public required TargetRotation TargetRotation { get; set; }

    public required InputMovementPrecisionModifier InputMovementPrecisionModifier { get; set; }

    // In degrees of pitch, downward.

    public float MinimumY { get; set; } = -60;

    public float MaximumY { get; set; } = 60;

    /// <summary>The point that the camera circles, relative to the avatar's position.</summary>
    public Vector3 LookAtOffsetBase { get; set; } = new(0, 2.5f, 0);

    /// <summary>The point that must stay visible, relative to the avatar's position.</summary>
    public Vector3 LookAtHeightOffsetBase { get; set; } = new(0, 2.5f, 0);

    public override CameraType CameraType => CameraType.ThirdPerson;

    public override void Initialize(IFollowedAvatar avatarLocal)
    {
        base.Initialize(avatarLocal);
        // SetDistance writes to this object, so settings and scale may only arrive after
        // Initialize.
        avatarCameraDistTransparency = new(new(0, 1.5f, 0), 2, 1) { OrdinaryDistance = desiredDistanceToAvatar };
    }

    public override void Activate() => MainCameraManager.RegisterCameraWithSettings(QBGameType.Classic, this);

    public override void Deactivate() => MainCameraManager.UnRegisterCameraWithSettings(QBGameType.Classic);

    public override void Enter(QBCameraController camController) => Reset();

    public override void Resume(QBCameraController camController) => Reset();

    /// <summary>Moves behind the avatar and a little above.</summary>
    public override void Reset()
    {
        float yaw = AvatarLocal.Transform.Angles.Y;
        // Rotation and target get the same angles, so nothing is left to ease.
        Transform.Rotation = Rotations.FromAngles(BasePitch, yaw, 0);
        TargetRotation.SetTargetRotation(BasePitch, yaw);
        avatarCameraDistTransparency.Restart();
        OnTargetMoved();
        // Skips the easing of the size. This and the rotation must be set before UpdatePosition,
        // which reads both.
        shownScale = scale;
        UpdatePosition();
    }

    public override void OnTargetMoved()
    {
        // With their memory gone, both start again from the actual head instead of gliding over
        // from the old place.
        headSmoothing.Clear();
        jumpSmoothing.Clear();
    }

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        currentDistanceToAvatar = Numbers.MoveTowards(currentDistanceToAvatar, desiredDistanceToAvatar, DistanceSpeed * Time.Delta);
        shownScale = Numbers.Lerp(shownScale, scale, TunedFrame.Share(GrowthRate));
        aside = Vector3.Lerp(aside, AvatarLocal.IsArmedForNear() ? ThirdPersonCamera.OverShoulder : default, TunedFrame.Share(GrowthRate));
        UpdateTargetRotation();
        UpdatePosition();
        HandleCollision();
        Shake(AvatarLocal.VelocityRelative.Length());
        // The shake goes only into the pose passed on. In Transform it would get into the next
        // frame's calculation.
        targetTransform.Position = Transform.Position + ShakeOffset;
        targetTransform.Rotation = Transform.Rotation;
    }

    public override void OnViewSettled() => avatarCameraDistTransparency.Update(AvatarLocal);

    /// <summary>
    /// Data without a distance leaves the base as it is.
    /// </summary>
    public void UpdateFromCameraSettings(DataDictionary data) => SetDistance(CameraDistance.Read(data) ?? distanceToAvatarBase);

    public void SetDefaultSettings() => SetDistance(OrdinaryDistance);

    public void ScaleCameraValues(float scale)
    {
        this.scale = scale;
        // The base stays the same, but the desired distance must be computed again with the new
        // scale.
        SetDistance(distanceToAvatarBase);
        // Starts from the ordinary radius, so repeated calls don't multiply.
        CameraRadius = OrdinaryRadius * scale;
        avatarCameraDistTransparency.SetScaleFadeDistance(scale);
    }

    void SetDistance(float distance)
    {
        distanceToAvatarBase = distance;
        desiredDistanceToAvatar = avatarCameraDistTransparency.OrdinaryDistance = distance * scale;
    }

    void UpdateTargetRotation()
    {
        var target = TargetRotation.EulerAngles;
        // Without input the target is still clamped, and the view still eases towards it.
        if (InputActive)
        {
            var input = new Vector3(QBInputWrapper.GetAxisRawWithoutSensitivity(MouseY),
                QBInputWrapper.GetAxisRawWithoutSensitivity(MouseX), 0);
            input = AxisBias.GetBiasedVector(InputMovementPrecisionModifier.GetPrecisionInput(input));
            target += input * new Vector3(PitchSensitivity, YawSensitivity, 0);
        }
        // The pitch is taken as a signed angle from 0, since 350 instead of -10 would be cut to
        // the maximum. Yaw has no limit.
        TargetRotation.SetTargetRotation(Math.Clamp(Numbers.AngleBetween(0, target.X), MinimumY, MaximumY), target.Y);
        Transform.Rotation = TargetRotation.GetLerpRotation(Transform.Rotation);
    }

    void UpdatePosition()
    {
        // Only the yaw, so that looking up or down doesn't tilt the offsets.
        var heading = Rotations.AngleAxis(Transform.Angles.Y, Vector3.UnitY);
        var target = LookAtHeightOffsetBase * shownScale;
        var body = AvatarLocal.Transform.Position + target;
        // Jumps are removed first, so that the smoothing of stairs doesn't see them.
        var head = jumpSmoothing.Follow(body, AvatarLocal.IsInAir, CameraRadius, IgnoreAvatarId);
        // Framing compares with the actual head and limits the lag of both: at distance 5 to 1.7
        // above the followed head and 0.2 below.
        feet = Framing.Keep(body, headSmoothing.Follow(head, CameraRadius, IgnoreAvatarId), currentDistanceToAvatar) - target;
        Transform.Position = feet + Vector3.Transform((LookAtOffsetBase + aside) * shownScale, heading)
            - Transform.Forward * currentDistanceToAvatar;
    }

    void HandleCollision()
    {
        // The same height that UpdatePosition took off, so this is the smoothed head again.
        var target = feet + LookAtHeightOffsetBase * shownScale;
        CameraCollision.Collide(out var position, CameraRadius, target, Transform.Position, IgnoreAvatarId);
        // The collision result isn't used directly: the position returned here is final, before
        // any shake.
        Transform.Position = cameraLerpToDesiredDistance.Update(target, position);
    }
}
