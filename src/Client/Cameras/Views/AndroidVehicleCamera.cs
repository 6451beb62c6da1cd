namespace Pavuro.Client.Cameras;

/// <summary>The touch-controlled camera of a vehicle. It turns sideways only while the stick is held.</summary>
public sealed class AndroidVehicleCamera : QBPlaymodeCameraBase, IVehicleCamera
{
    const string MouseX = "Mouse X", MouseY = "Mouse Y";
    const float MaxYaw = 90;

    /// <summary>Degrees per second at full deflection.</summary>
    const float PitchSpeed = 150;

    /// <summary>Minimum degrees above the vehicle. From further down, the hull would fill the view.</summary>
    const float MinElevation = 10;

    readonly CameraLerpToDesiredDistance cameraLerpToDesiredDistance = new();
    SceneObject? originalTransformParent;
    float rotationX;

    public required TargetRotation TargetRotation { get; set; }

    /// <summary>The point of the vehicle that the camera circles.</summary>
    public required Transform LookAtTransform { get; set; }

    public float DistanceToLookAt { get; set; } = 7;

    // In degrees of pitch, downwards.

    public float MinimumY { get; set; } = 0;

    public float MaximumY { get; set; } = 60;

    public float InitialYRotation { get; set; } = 20;

    /// <summary>Pitch relative to the direction of the vehicle, in degrees downwards.</summary>
    public float LocalPitch { get; set; } = -20;

    public Vector3 LookAtOffset { get; set; } = new(0, -1, 0);

    public override CameraType CameraType => CameraType.VehicleCamera;

    /// <summary>Always 0, because the stick turns the vehicle and not its camera.</summary>
    public float RotationAroundY
    {
        get => 0;
        set { }
    }

    /// <summary>Detaches the camera from the vehicle, so that it doesn't turn with it.</summary>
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
        if (originalTransformParent.OrNull() is { } parent)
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
        float look = Math.Clamp(QBInputWrapper.GetAxisWithoutSensitivity(MouseX) * MaxYaw, -MaxYaw, MaxYaw);
        rotationX = Math.Clamp(rotationX - QBInputWrapper.GetAxisWithoutSensitivity(MouseY) * PitchSpeed * Time.Delta, MinimumY, MaximumY);
        TargetRotation.SetTargetRotation(rotationX, LookAtTransform.Angles.Y + look);
        Transform.Rotation = TargetRotation.GetLerpRotation(Transform.Rotation);
    }

    void HandlePosition()
    {
        var target = LookAtTransform.Position;
        var place = Rotations.FromAngles(MathF.Max(MinElevation, Numbers.AngleBetween(0, Transform.Angles.X)), Transform.Angles.Y, 0);
        var position = target - Vector3.Transform(Vector3.UnitZ, place) * DistanceToLookAt + LookAtOffset;
        CameraCollision.Collide(out position, CameraRadius, target, position, IgnoreAvatarId);
        Transform.Position = cameraLerpToDesiredDistance.Update(target, position);
    }
}

/// <summary>The camera of a vehicle's seat.</summary>
public interface IVehicleCamera
{
    /// <summary>Degrees by which the player has turned the camera away from the vehicle's heading.</summary>
    float RotationAroundY { get; set; }

    void Initialize(IFollowedAvatar avatarLocal);
}
