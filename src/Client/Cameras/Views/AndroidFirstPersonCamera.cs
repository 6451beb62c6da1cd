/*
 * Turns the view by touch: input passes through the precision modifier and then the axis bias, is
 * scaled for Turn, and SmoothRotation gives the rotation for this frame.
 */
namespace Pavuro.Client.Cameras;

/// <summary>Turned with a finger.</summary>
public sealed class AndroidFirstPersonCamera : FirstPersonCamera
{
    public AxisBias AxisBias { get; set; } = null!;

    public InputMovementPrecisionModifier InputMovementPrecisionModifier { get; set; } = null!;

    protected override void UpdateCameraRotation()
    {
        // Without input the smoothing pauses as well.
        if (!InputActive)
            return;
        // Vertical movement comes first because X holds the pitch.
        var input = new Vector3(QBInputWrapper.GetAxisWithoutSensitivity("Mouse Y"), QBInputWrapper.GetAxisWithoutSensitivity("Mouse X"), 0);
        input = AxisBias.GetBiasedVector(InputMovementPrecisionModifier.GetPrecisionInput(input));
        Turn(input.X * PitchSensitivity, input.Y * YawSensitivity);
        Transform.Rotation = SmoothRotation.GetLerpRotation(Transform.Rotation);
    }
}
