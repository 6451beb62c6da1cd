namespace Pavuro.Client.Cameras;

/// <summary>Circles a vehicle, turned with a finger: sideways only for as long as it is held.</summary>
public sealed class AndroidVehicleCamera : QBPlaymodeCameraBase, IVehicleCamera
{
    const string MouseX = "Mouse X", MouseY = "Mouse Y";
    const float WidestLook = 90;

    /// <summary>Degrees a second at full deflection.</summary>
    const float PitchSpeed = 150;

    /// <summary>Degrees above the vehicle. From further down it would see nothing but the hull.</summary>
    const float LowestPlace = 10;

    readonly CameraLerpToDesiredDistance cameraLerpToDesiredDistance = new();
    SceneObject? originalTransformParent;
    float rotationX;

    public required TargetRotation TargetRotation { get; set; }

    /// <summary>The point of the vehicle that it circles.</summary>
    public required Transform LookAtTransform { get; set; }

    public float DistanceToLookAt { get; set; } = 7;

    // Degrees of pitch, downwards.

    public float MinimumY { get; set; } = 0;

    public float MaximumY { get; set; } = 60;

    public float InitialYRotation { get; set; } = 20;

    /// <summary>How much higher it looks than at the vehicle, in degrees downwards.</summary>
    public float LocalPitch { get; set; } = -20;

    public Vector3 LookAtOffset { get; set; } = new(0, -1, 0);

    public override CameraType CameraType => CameraType.VehicleCamera;

    /// <summary>A finger turns the vehicle and not its camera.</summary>
    public float RotationAroundY
    {
        get => 0;
        set { }
    }

    /// <summary>Leaves the vehicle's tree, so as not to turn with it.</summary>
    public override void Enter(QBCameraController camController)
    {
        AvatarLocal.SetTransparency(1);
        originalTransformParent = Object.Parent;
        Object.SetParent(null);
        rotationX = InitialYRotation;
        TargetRotation.SetTargetRotation(rotationX, 0);
        Transform.Rotation = Rotations.FromAngles(rotationX, 0, 0);
    }

    public override void Exit(QBCameraController camController)
    {
        if (originalTransformParent.OrNone() is { } parent)
            Object.SetParent(parent);
    }

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        UpdateTargetRotation();
        HandlePosition();
        Shake(AvatarLocal.VelocityRelative.Length());
        targetTransform.Position = Transform.Position + ShakeOffset;
        targetTransform.Rotation = Transform.Rotation * Rotations.FromAngles(LocalPitch, 0, 0);
    }

    void UpdateTargetRotation()
    {
        float look = Math.Clamp(QBInputWrapper.GetAxisWithoutSensitivity(MouseX) * WidestLook, -WidestLook, WidestLook);
        rotationX = Math.Clamp(rotationX - QBInputWrapper.GetAxisWithoutSensitivity(MouseY) * PitchSpeed * Time.Delta, MinimumY, MaximumY);
        TargetRotation.SetTargetRotation(rotationX, LookAtTransform.Angles.Y + look);
        Transform.Rotation = TargetRotation.GetLerpRotation(Transform.Rotation);
    }

    void HandlePosition()
    {
        var target = LookAtTransform.Position;
        var place = Rotations.FromAngles(MathF.Max(LowestPlace, Numbers.AngleBetween(0, Transform.Angles.X)), Transform.Angles.Y, 0);
        var position = target - Vector3.Transform(Vector3.UnitZ, place) * DistanceToLookAt + LookAtOffset;
        CameraCollision.Collide(out position, CameraRadius, target, position, IgnoreAvatarId);
        Transform.Position = cameraLerpToDesiredDistance.Update(target, position);
    }
}

/// <summary>The camera of a vehicle's seat.</summary>
public interface IVehicleCamera
{
    /// <summary>Degrees that the player has turned it away from the vehicle's heading.</summary>
    float RotationAroundY { get; set; }

    void Initialize(IFollowedAvatar avatarLocal);
}
