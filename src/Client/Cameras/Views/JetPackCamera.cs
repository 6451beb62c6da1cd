using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>
/// The eyes of a flying builder. They turn while the right mouse button is held, without end, and fly to what the editor wants to show.
/// </summary>
public class JetPackCamera : QBCameraBase
{
    const string MouseX = "Mouse X", MouseY = "Mouse Y";

    /// <summary>Fields of view for a way of the mouse over the whole screen.</summary>
    const float TurnsPerScreen = 3;

    /// <summary>How much of half the field of view an object fills after a focus on it.</summary>
    const float FocusShare = 0.7f;

    /// <summary>So many cubes long is the shortest way to a model of cubes: there is room to build.</summary>
    const float NearestCubes = 8;

    /// <summary>So many pixels a hand trembles that only clicks: its cursor stays in sight.</summary>
    const float Tremor = 4;

    static readonly Vector3 lookAtOffset = new(0, 2, 0);

    QBWorldObjectClient avatarLocal = null!;
    float xAxis, yAxis, pixelsTurned;

    // Degrees of pitch.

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

    /// <summary>The avatar flies to where the object fills the view.</summary>
    public override void FocusOnObject(QBWorldObjectClient wo, float transitionTime, Vector3 avatarOffset, Vector3 cameraOffset)
    {
        float radius = wo.ComputeObjectRadius();
        Log.Info($"r {radius}");
        float distance = radius / MathF.Tan(Manager.FieldOfView * 0.5f * FocusShare * MathF.PI / 180);
        if (wo is QBCubeModelBase)
            distance = MathF.Max(distance, NearestCubes * wo.Scale.X);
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

    /// <summary>The avatar's eyes come to one point and look at another, at once.</summary>
    public void FocusOnPointFromAvatarPosition(Vector3 focusPoint, Vector3 avatarPosition)
    {
        avatarLocal.WorldPosition = GetLookAtAvatarPosition(avatarPosition);
        SetToPosition(avatarLocal.WorldPosition);
        LookAt(focusPoint);
    }

    /// <summary>The avatar goes as far from a point as the blue spawn point is, and looks at it.</summary>
    public void ResetDistanceAndDirectionToAvatar(Vector3 lookAtPosition)
    {
        var way = (avatarLocal.WorldPosition - lookAtPosition) with { Y = 0 };
        if (QBGameControllerBase.WOCMOrNone?.GetWorldObjectClientWhere(wo => wo.WorldObjectType == WorldObjectType.SpawnPointBlue)
            is { } spawnPoint)
            avatarLocal.WorldPosition += Vectors.Normalize(way)
                * (Vector3.Distance(spawnPoint.WorldPosition, lookAtPosition) - way.Length());
        FocusOnPosition(lookAtPosition, transitionTime: 2);
    }

    public void SetToPosition(Vector3 position) => Transform.Position = position + lookAtOffset;

    /// <summary>Where the avatar must stand for its eyes to be at a point.</summary>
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
        bool isTurning = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelectAlt)
            && (IgnoredInput & IgnoreInputTypes.MouseMovement) == 0 && !QBInputWrapper.IsInGameInputSuppressed;
        pixelsTurned = isTurning ? pixelsTurned + Input.PointerMotion.Length() : 0;
        Input.CursorHeld = pixelsTurned > Tremor;
        if (!isTurning)
            return;
        float degreesPerUnit = DegreesPerPixel / Input.UnitsPerPixel;
        yAxis += QBInputWrapper.GetAxisRawWithoutSensitivity(MouseX) * degreesPerUnit;
        xAxis = Math.Clamp(xAxis - QBInputWrapper.GetAxisRawWithoutSensitivity(MouseY) * degreesPerUnit, XMinLimit, XMaxLimit);
    }
}
