/*
 * Turns mouse movement into a target rotation and fits the following view to the avatar's size.
 * Each update sets that target first, then PlaymodeCamera eases the rotation towards it and places
 * the camera, so input counts in the same frame. Settings and scale both go through SetDistance,
 * which keeps the chosen distance unscaled, so that one can change without losing the other. Both
 * need Initialize to have run, because it creates AvatarCameraDistTransparency.
 */
namespace Pavuro.Client.Cameras;

/// <summary>The mouse-controlled camera of a walking avatar.</summary>
public sealed class ThirdPersonCamera : PlaymodeCamera, ICameraSettings
{
    const string MouseX = "Mouse X", MouseY = "Mouse Y";
    const float OrdinaryDistance = 5, OrdinaryHeight = 1.5f, OrdinaryRadius = 0.3f, OrdinaryStrength = 2;

    /// <summary>Offset to the right and up in meters, which shows a target right in front of the avatar.</summary>
    internal static readonly Vector3 OverShoulder = new(1, 0.6f, 0);

    float baseDistanceSettings = OrdinaryDistance;
    float scale = 1;

    public override CameraType CameraType => CameraType.ThirdPerson;

    protected override Vector3 Aside => AvatarLocal.IsArmedForNear() ? OverShoulder * scale : default;

    public override float DegreesPerPixel => MouseSensitivity * QBInputWrapper.MouseSensitivityModifier * Input.UnitsPerPixel;

    public override void Activate() => MainCameraManager.RegisterCameraWithSettings(QBGameType.Classic, this);

    public override void Deactivate() => MainCameraManager.UnRegisterCameraWithSettings(QBGameType.Classic);

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        UpdateTargetRotation();
        base.UpdateCamera(camController, targetTransform);
    }

    /// <summary>
    /// If Read returns null, the distance chosen before stays.
    /// </summary>
    public void UpdateFromCameraSettings(DataDictionary data) => SetDistance(CameraDistance.Read(data) ?? baseDistanceSettings);

    public void SetDefaultSettings() => SetDistance(OrdinaryDistance);

    public void ScaleCameraValues(float scale)
    {
        // Must come before SetDistance, which multiplies by it: a distance of 5 becomes 10 at
        // scale 2.
        this.scale = scale;
        SetDistance(baseDistanceSettings);
        Height = OrdinaryHeight * scale;
        CameraRadius = OrdinaryRadius * scale;
        CurrentLookAtOffset = LookAtOffset * scale;
        TargetDistanceStrength = OrdinaryStrength * scale;
        // GetLine applies this factor on top of the scaled offset: at scale 0.5, a height of 2.5
        // becomes 1.25 and then 0.625. Above scale 1 the factor stays 1.
        LookAtScaleCorrection = MathF.Min(1, scale);
        AvatarCameraDistTransparency.SetScaleFadeDistance(scale);
    }

    void SetDistance(float distance)
    {
        baseDistanceSettings = distance;
        DistanceToAvatar = AvatarCameraDistTransparency.OrdinaryDistance = distance * scale;
    }

    void UpdateTargetRotation()
    {
        if (!Input.CursorLocked)
            return;
        var target = TargetRot.EulerAngles;
        target.X = Numbers.AngleBetween(0, target.X);
        if (InputActive)
        {
            target.X -= QBInputWrapper.GetAxisRaw(MouseY) * MouseSensitivity;
            target.Y += QBInputWrapper.GetAxisRaw(MouseX) * MouseSensitivity;
        }
        // Pitch counts downward here but the limits count upward, so they are negated and swapped:
        // limits of -40 and 70 allow -70 to 40.
        TargetRot.SetTargetRotation(Math.Clamp(target.X, -MaximumY, -MinimumY), target.Y);
    }
}
