using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>
/// A view of the world. The camera on top of the active stack computes its pose each frame and passes it to the main camera.
/// </summary>
public abstract class QBCameraBase : Component
{
    /// <summary>Radius that the camera keeps free of obstacles.</summary>
    public float CameraRadius { get; set; } = 0.3f;

    public abstract CameraType CameraType { get; }

    /// <summary>Vertical angle in degrees.</summary>
    public virtual float FieldOfView => 60;

    /// <summary>Degrees of rotation per pixel of mouse movement; 0 for cameras that the player can't turn.</summary>
    public virtual float DegreesPerPixel => 0;

    public CameraImpact? CameraImpact { get; private set; }

    protected IgnoreInputTypes IgnoredInput { get; private set; }

    /// <summary>Whether the player may turn the view.</summary>
    protected bool InputActive =>
        QBGameControllerBase.PlayModeUI is not { InLobbyState: true } && (IgnoredInput & IgnoreInputTypes.MouseMovement) == 0;

    protected static MainCameraManager Manager => MainCameraManager.Instance;

    public virtual void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        targetTransform.Position = Transform.Position;
        targetTransform.Rotation = Transform.Rotation;
    }

    /// <summary>Called when this frame's view is final, even during a transition. Cameras can now fade what blocks the view.</summary>
    public virtual void OnViewSettled()
    {
    }

    /// <summary>Called when the camera is put on top of the stack.</summary>
    public virtual void Enter(QBCameraController camController)
    {
    }

    /// <summary>Called when the camera is removed from the stack.</summary>
    public virtual void Exit(QBCameraController camController)
    {
    }

    /// <summary>Called when another camera is put on top of this one.</summary>
    public virtual void Suspend(QBCameraController camController)
    {
    }

    /// <summary>Called when the camera above this one was removed.</summary>
    public virtual void Resume(QBCameraController camController)
    {
    }

    /// <summary>Returns to the default view of the target.</summary>
    public virtual void Reset()
    {
    }

    /// <summary>Called after the target was moved somewhere else. The view keeps its direction, but must not follow smoothly.</summary>
    public virtual void OnTargetMoved()
    {
    }

    /// <summary>Moves so that a world object fills the view.</summary>
    public virtual void FocusOnObject(QBWorldObjectClient wo, float transitionTime, Vector3 avatarOffset, Vector3 cameraOffset)
    {
    }

    /// <summary>Called when the camera's set becomes the active one.</summary>
    public virtual void Activate()
    {
    }

    /// <summary>Called when the camera's set is no longer the active one. The camera itself may already be destroyed.</summary>
    public virtual void Deactivate()
    {
    }

    public void SimulateImpact(Vector3 impactDirection, Curve impactCurve, float forceMultiplier, bool inCameraSpace) =>
        CameraImpact = new(impactDirection, impactCurve, forceMultiplier, inCameraSpace);

    internal void HandleIgnoreInputTypes(object? sender, OnIgnoreInputTypesArgs e) => IgnoredInput = e.InputTypes;
}

/// <summary>The purpose of a camera. A set holds at most one of each type.</summary>
public enum CameraType
{
    None = -1,
    ThirdPerson = 0,
    EditorCamera = 1,
    LobbyState = 6,
    TransitionCamera = 7,
    VehicleCamera = 10,
    AirCraftCamera = 11,
    AvatarEditModeCamera = 12,
    FirstPersonCamera = 16,
    TimeAttackFlagDebriefingCamera = 17,
    TimeAttackFlagCountdownCamera = 18,
    GhostCamera = 19,
    DeadCamera = 20,
}
