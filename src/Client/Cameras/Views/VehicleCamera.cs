namespace Pavuro.Client.Cameras;

/// <summary>Follows a vehicle from behind. The mouse turns it away from the vehicle's heading, as far as to its sides.</summary>
public sealed class VehicleCamera : PlaymodeCamera, IVehicleCamera
{
    const float WidestLook = 90;

    /// <summary>Degrees down, onto the way ahead and not over the heads of others.</summary>
    const float FirstPitch = 6;

    SceneObject? originalTransformParent;

    /// <summary>The point of the vehicle that it follows.</summary>
    public required Transform VehicleTransform { get; set; }

    public float RotationAroundY { get; set; }

    public override CameraType CameraType => CameraType.VehicleCamera;

    public override float DegreesPerPixel => MouseSensitivity * QBInputWrapper.MouseSensitivityModifier * Input.UnitsPerPixel;

    public override void Reset()
    {
        base.Reset();
        RotationAroundY = 0;
    }

    /// <summary>Leaves the vehicle's tree, so as not to turn with it.</summary>
    public override void Enter(QBCameraController camController)
    {
        originalTransformParent = Object.Parent;
        Object.SetParent(null);
        base.Enter(camController);
        LookAtTransform = VehicleTransform;
        RotationAroundY = 0;
        TargetRot.SetTargetRotation(FirstPitch, VehicleTransform.Angles.Y);
    }

    /// <summary>Its vehicle may have gone already.</summary>
    public override void Exit(QBCameraController camController)
    {
        if (originalTransformParent.OrNone() is { } parent)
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
                -WidestLook, WidestLook);
            pitch -= QBInputWrapper.GetAxisRaw("Mouse Y") * MouseSensitivity;
        }
        TargetRot.SetTargetRotation(Math.Clamp(pitch, -MaximumY, -MinimumY), VehicleTransform.Angles.Y + RotationAroundY);
        base.UpdateCamera(camController, targetTransform);
    }
}
