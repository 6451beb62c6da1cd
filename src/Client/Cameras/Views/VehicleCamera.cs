namespace Pavuro.Client.Cameras;

/// <summary>Follows a vehicle from behind. The mouse turns it away from the vehicle's heading, up to 90 degrees.</summary>
public sealed class VehicleCamera : PlaymodeCamera, IVehicleCamera
{
    const float MaxYaw = 90;

    /// <summary>In degrees downward: shows the road ahead instead of looking over other players' heads.</summary>
    const float InitialPitch = 6;

    SceneObject? originalTransformParent;

    /// <summary>The point of the vehicle that the camera follows.</summary>
    public required Transform VehicleTransform { get; set; }

    public float RotationAroundY { get; set; }

    public override CameraType CameraType => CameraType.VehicleCamera;

    public override float DegreesPerPixel => MouseSensitivity * QBInputWrapper.MouseSensitivityModifier * Input.UnitsPerPixel;

    public override void Reset()
    {
        base.Reset();
        RotationAroundY = 0;
    }

    /// <summary>Detaches the camera from the vehicle, so that it doesn't turn with it.</summary>
    public override void Enter(QBCameraController camController)
    {
        originalTransformParent = Object.Parent;
        Object.SetParent(null);
        base.Enter(camController);
        LookAtTransform = VehicleTransform;
        RotationAroundY = 0;
        TargetRot.SetTargetRotation(InitialPitch, VehicleTransform.Angles.Y);
    }

    /// <summary>The vehicle may already be destroyed.</summary>
    public override void Exit(QBCameraController camController)
    {
        if (originalTransformParent.OrNull() is { } parent)
            Object.SetParent(parent);
        else
            Object.Destroy();
    }

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        float pitch = Numbers.AngleBetween(0, TargetRot.EulerAngles.X);
        if (InputActive && Input.CursorLocked)
        {
            RotationAroundY = Math.Clamp(RotationAroundY + QBInputWrapper.GetAxisRaw("Mouse X") * MouseSensitivity,
                -MaxYaw, MaxYaw);
            pitch -= QBInputWrapper.GetAxisRaw("Mouse Y") * MouseSensitivity;
        }
        TargetRot.SetTargetRotation(Math.Clamp(pitch, -MaximumY, -MinimumY), VehicleTransform.Angles.Y + RotationAroundY);
        base.UpdateCamera(camController, targetTransform);
    }

    /// <summary>Vehicles also fit under ceilings that are lower than the driver's usual view.</summary>
    protected override Vector3 FindHead(float height)
    {
        var seat = LookAtTransform.Position;
        return seat with { Y = seat.Y + CameraCollision.FreeWay(seat, base.FindHead(height), CameraRadius, IgnoreAvatarId) };
    }
}
