namespace Pavuro.Client.Cameras;

/// <summary>Turned with the mouse, while the cursor is locked: pointing at a menu doesn't turn the avatar.</summary>
public sealed class DesktopFirstPersonCamera : FirstPersonCamera
{
    public override float DegreesPerPixel => YawSensitivity * QBInputWrapper.MouseSensitivityModifier * Input.UnitsPerPixel;

    protected override void UpdateCameraRotation()
    {
        if (Input.CursorLocked && InputActive)
            Turn(-QBInputWrapper.GetAxisRaw("Mouse Y") * PitchSensitivity, QBInputWrapper.GetAxisRaw("Mouse X") * YawSensitivity);
        Transform.Rotation = SmoothRotation.GetLerpRotation(Transform.Rotation);
    }
}
