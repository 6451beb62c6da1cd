using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Cameras;

/// <summary>
/// A way to look at the world. While it is on top of the active stack it computes its pose each frame and hands it to the main camera.
/// </summary>
public abstract class QBCameraBase : Component
{
    /// <summary>Room that it keeps around itself.</summary>
    public float CameraRadius { get; set; } = 0.3f;

    public abstract CameraType CameraType { get; }

    /// <summary>Vertical angle in degrees.</summary>
    public virtual float FieldOfView => 60;

    /// <summary>How far the mouse turns it; 0 for a camera that the player doesn't turn.</summary>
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

    /// <summary>The view of this frame is settled, also on the way from another camera: who stands in it can fade.</summary>
    public virtual void OnViewSettled()
    {
    }

    /// <summary>It has become the top of the stack, newly.</summary>
    public virtual void Enter(QBCameraController camController)
    {
    }

    /// <summary>It leaves the stack.</summary>
    public virtual void Exit(QBCameraController camController)
    {
    }

    /// <summary>Another camera was put on top of it.</summary>
    public virtual void Suspend(QBCameraController camController)
    {
    }

    /// <summary>The camera above it has gone.</summary>
    public virtual void Resume(QBCameraController camController)
    {
    }

    /// <summary>Takes its place behind its target again.</summary>
    public virtual void Reset()
    {
    }

    /// <summary>Moves so that a world object fills the view.</summary>
    public virtual void FocusOnObject(QBWorldObjectClient wo, float transitionTime, Vector3 avatarOffset, Vector3 cameraOffset)
    {
    }

    /// <summary>Its set has become the active one.</summary>
    public virtual void Activate()
    {
    }

    /// <summary>Its set is the active one no longer. The camera itself may have gone already.</summary>
    public virtual void Deactivate()
    {
    }

    public void SimulateImpact(Vector3 impactDirection, Curve impactCurve, float forceMultiplier, bool inCameraSpace) =>
        CameraImpact = new(impactDirection, impactCurve, forceMultiplier, inCameraSpace);

    internal void HandleIgnoreInputTypes(object? sender, OnIgnoreInputTypesArgs e) => IgnoredInput = e.InputTypes;
}

/// <summary>What a camera is for. A set holds one of each at most.</summary>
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
