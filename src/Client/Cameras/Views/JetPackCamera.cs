using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>
/// The view of a flying builder. It turns without limits while the right mouse button is held, and flies to objects that the editor wants
/// to show.
/// </summary>
public class JetPackCamera : QBCameraBase
{
    const string MouseX = "Mouse X", MouseY = "Mouse Y";

    /// <summary>Fields of view that the camera turns when the mouse moves across the whole screen.</summary>
    const float TurnsPerScreen = 3;

    /// <summary>Fraction of half the field of view that a focused object fills.</summary>
    const float FocusShare = 0.7f;

    /// <summary>Minimum distance to a cube model in cubes, to leave room for building.</summary>
    const float MinCubeDistance = 8;

    /// <summary>Pixels that the pointer may move during a click without hiding the cursor, at a display scale of 1.</summary>
    const float ClickTolerance = 4;

    static readonly Vector3 lookAtOffset = new(0, 2, 0);

    QBWorldObjectClient avatarLocal = null!;
    float xAxis, yAxis, pixelsTurned;

    // In degrees of pitch.

    public int XMinLimit { get; set; } = -87;

    public int XMaxLimit { get; set; } = 87;

    public override CameraType CameraType => CameraType.EditorCamera;

    public override float DegreesPerPixel => TurnsPerScreen * Manager.FieldOfView / Screen.Height * QBInputWrapper.MouseSensitivityModifier;

    Vector3 Eyes => avatarLocal.WorldPosition + lookAtOffset;

    public void Initialize(QBWorldObjectClient avatarLocal) => this.avatarLocal = avatarLocal;

    public override void Enter(QBCameraController camController)
    {
        Transform.Position = Eyes;
        SetAngles(Manager.ProtectedTransform.Rotation);
    }

    public override void Reset() => SetAngles(Rotations.FromAngles(xAxis, avatarLocal.Transform.Angles.Y, 0));

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        HandleInput();
        Transform.SetPose(Eyes, Rotations.FromAngles(xAxis, yAxis, 0));
        base.UpdateCamera(camController, targetTransform);
    }

    /// <summary>Moves the avatar to where the object fills the view.</summary>
    public override void FocusOnObject(QBWorldObjectClient wo, float transitionTime, Vector3 avatarOffset, Vector3 cameraOffset)
    {
        float radius = wo.ComputeObjectRadius();
        Log.Info($"r {radius}");
        float distance = radius / MathF.Tan(Manager.FieldOfView * 0.5f * FocusShare * MathF.PI / 180);
        if (wo is QBCubeModelBase)
            distance = MathF.Max(distance, MinCubeDistance * wo.Scale.X);
        var way = wo.WorldPivot - Eyes;
        var direction = way == Vector3.Zero ? Transform.Forward : Vector3.Normalize(way);
        avatarLocal.WorldPosition += direction * (way.Length() - distance) + avatarOffset;
        SetToPosition(avatarLocal.WorldPosition);
        LookAt(wo.WorldPivot + cameraOffset);
        Manager.StartTransitionCam(transitionTime, soft: true);
    }

    public void FocusOnPosition(Vector3 lookAtPosition, float transitionTime)
    {
        SetToPosition(avatarLocal.WorldPosition);
        LookAt(lookAtPosition);
        Manager.StartTransitionCam(transitionTime, soft: true);
    }

    /// <summary>Immediately moves the avatar's eyes to one point and looks at another.</summary>
    public void FocusOnPointFromAvatarPosition(Vector3 focusPoint, Vector3 avatarPosition)
    {
        avatarLocal.WorldPosition = GetLookAtAvatarPosition(avatarPosition);
        SetToPosition(avatarLocal.WorldPosition);
        LookAt(focusPoint);
    }

    /// <summary>Moves the avatar as far from a point as the blue spawn point is, and looks at the point.</summary>
    public void ResetDistanceAndDirectionToAvatar(Vector3 lookAtPosition)
    {
        var way = (avatarLocal.WorldPosition - lookAtPosition) with { Y = 0 };
        if (QBGameControllerBase.WOCMOrNull?.GetWorldObjectClientWhere(wo => wo.WorldObjectType == WorldObjectType.SpawnPointBlue)
            is { } spawnPoint)
            avatarLocal.WorldPosition += Vectors.Normalize(way)
                * (Vector3.Distance(spawnPoint.WorldPosition, lookAtPosition) - way.Length());
        FocusOnPosition(lookAtPosition, transitionTime: 2);
    }

    public void SetToPosition(Vector3 position) => Transform.Position = position + lookAtOffset;

    /// <summary>Returns the avatar position that puts its eyes at a point.</summary>
    public static Vector3 GetLookAtAvatarPosition(Vector3 position) => position - lookAtOffset;

    public void LookAt(Vector3 position)
    {
        Transform.LookAt(position);
        SetAngles(Transform.Rotation);
    }

    void SetAngles(Quaternion rotation)
    {
        var angles = Rotations.ToAngles(rotation);
        xAxis = Numbers.AngleBetween(0, angles.X);
        yAxis = angles.Y;
        Transform.Rotation = Rotations.FromAngles(xAxis, yAxis, 0);
    }

    void HandleInput()
    {
        bool isTurning = QBInputWrapper.IsDragging(PavuroControls.PointerSelectAlt)
            && (IgnoredInput & IgnoreInputTypes.MouseMovement) == 0 && !QBInputWrapper.IsInGameInputSuppressed;
        pixelsTurned = isTurning ? pixelsTurned + Input.PointerMotion.Length() : 0;
        Input.CursorHeld = pixelsTurned > ClickTolerance * Screen.Scale
            && QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelectAlt);
        if (!isTurning)
            return;
        float degreesPerUnit = DegreesPerPixel / Input.UnitsPerPixel;
        yAxis += QBInputWrapper.GetAxisRawWithoutSensitivity(MouseX) * degreesPerUnit;
        xAxis = Math.Clamp(xAxis - QBInputWrapper.GetAxisRawWithoutSensitivity(MouseY) * degreesPerUnit, XMinLimit, XMaxLimit);
    }
}
