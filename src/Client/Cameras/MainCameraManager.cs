using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Cameras;

/// <summary>
/// Owns the camera that shows the world. The top camera of the active avatar's stack sets its pose. Also handles transitions between views
/// and chooses which layers are drawn.
/// </summary>
public sealed class MainCameraManager : Component
{
    const LayerFlags NeverDrawn = LayerFlags.UXElement | LayerFlags.Preview | LayerFlags.Hidden | LayerFlags.UXElementSecondary;

    /// <summary>
    /// Near clipping distance as a fraction of the camera's radius. The corners of the near plane must stay within that radius.
    /// </summary>
    const float NearShare = 0.35f, MinNear = 0.01f;

    [OutlivesSessions("A session that ends muted must not mute the next one.")]
    static float? baseVolume;

    QBCameraController? cameraController;
    ProtectedTransform? protectedTransform;
    MaskMode maskMode;
    int cullingMask = -1;
    int openedFrame = -1;
    float ordinaryNear, entryEnd;
    bool isLogicRendered;

    /// <summary>Raised on every assignment, even if nothing changes.</summary>
    public static ref Listeners<Action<bool>> OnMuteChange => ref SessionState.Get<PerSession>().OnMuteChange;

    public static ref Listeners<Action> OnCameraSettingAdded => ref SessionState.Get<PerSession>().OnCameraSettingAdded;

    /// <summary>Tells the cameras on the stack which input they must ignore.</summary>
    public event EventHandler<OnIgnoreInputTypesArgs>? OnIgnoreInputTypes;

    public static MainCameraManager Instance => SessionState.Find<MainCameraManager>()!;

    public required Camera MainCamera { get; set; }

    public required Camera SecondaryCamera { get; set; }

    /// <summary>Shows the object that an editor tool holds, using <see cref="TransparentMultiplyColor"/>.</summary>
    public required Camera TertiaryCamera { get; set; }

    public required TransitionCamera TransitionCamera { get; set; }

    public required AudioSource PlingSound { get; set; }

    public required ScreenSizeOptimizer ScreenSizeOptimizer { get; set; }

    public required Shader TransparentMultiplyColor { get; set; }

    /// <summary>Whether the game is muted.</summary>
    public static bool Mute
    {
        get => SessionState.Get<PerSession>().Mute;
        set
        {
            SessionState.Get<PerSession>().Mute = value;
            Audio.Volume = value ? 0 : baseVolume ?? 1;
            OnMuteChange.All?.Invoke(value);
        }
    }

    public ProtectedTransform ProtectedTransform => protectedTransform ??= new(Transform);

    /// <summary>The material of the sky; null for the scene's own.</summary>
    public Material? Skybox => MainCamera.Sky;

    public bool TertiaryCameraActive
    {
        get => TertiaryCamera.Object.ActiveSelf;
        set => TertiaryCamera.Object.ActiveSelf = value;
    }

    /// <summary>Vertical angle in degrees.</summary>
    public float FieldOfView
    {
        get => MainCamera.FieldOfView;
        set
        {
            MainCamera.FieldOfView = value;
            TertiaryCamera.FieldOfView = value;
        }
    }

    /// <summary>
    /// The avatar stands on this panel's upper edge while only the avatar and the sky are shown. If null, it stands on the lower edge of
    /// the screen.
    /// </summary>
    public Rect? Pedestal { get; set; }

    /// <summary>Whether the world became visible in this frame, in play mode and not behind the loading screen.</summary>
    public bool HasJustOpened => openedFrame == Time.Frame;

    /// <summary>Whether the view is still moving to the current camera.</summary>
    public bool IsInTransition => TransitionCamera.TransitionPercentage < 1;

    /// <summary>Whether the view is still moving into the world, from a menu, a result, or the countdown of a run.</summary>
    public bool IsEnteringWorld => IsInTransition && Time.Now < entryEnd;

    /// <summary>The camera that shows the world; null until an avatar has set one.</summary>
    public QBCameraBase? CurrentCamera => cameraController?.CurCamera;

    public bool IsCameraControllerSet => cameraController is not null;

    public Vector3 FireDirection => Transform.Forward;

    /// <summary>Where shots start: in front of everything that the camera touches.</summary>
    public Vector3 FireOrigin => Transform.Position + Transform.Forward * (CurrentCamera.OrNull()?.CameraRadius ?? 0);

    /// <summary>
    /// Whether only the avatar is shown. Others use it to hide what would block the view. Also set by <see cref="CamMaskMode"/>.
    /// </summary>
    public bool BlueModeEnabled { get; set; }

    public bool IsLogicRendered
    {
        get => isLogicRendered;
        set => RenderLogic(value);
    }

    public MaskMode CamMaskMode
    {
        get => maskMode;
        set
        {
            if (value == MaskMode.Default && maskMode != value && !Camera.IsScreenCovered
                && QBGameControllerBase.GameMode == QBGameMode.Play)
                openedFrame = Time.Frame;
            maskMode = value;
            // Without the world, there must be no dark sea below the horizon either.
            MainCamera.Fog = value == MaskMode.Default;
            switch (value)
            {
                case MaskMode.SkyBoxOnly:
                    MainCamera.CullingMask = 0;
                    break;
                case MaskMode.AvatarLobbyFocus:
                    MainCamera.CullingMask = (int)LayerFlags.CamRotateTarget;
                    BlueModeEnabled = true;
                    break;
                case MaskMode.Default:
                    MainCamera.Light = null;
                    MainCamera.CullingMask = cullingMask;
                    BlueModeEnabled = false;
                    RenderLogic(isLogicRendered);
                    break;
            }
        }
    }

    /// <summary>Registers the camera settings of a game type. There can only be one for each.</summary>
    public static void RegisterCameraWithSettings(QBGameType gameType, ICameraSettings settings)
    {
        SessionState.Get<PerSession>().Settings.Add(gameType, settings);
        // The builder may have removed the world's settings since the camera was last used.
        settings.SetDefaultSettings();
        OnCameraSettingAdded.All?.Invoke();
    }

    public static void UnRegisterCameraWithSettings(QBGameType gameType) => SessionState.Get<PerSession>().Settings.Remove(gameType);

    /// <summary>Check <see cref="HasSetting"/> first.</summary>
    public static ICameraSettings GetSettings(QBGameType gameType) => SessionState.Get<PerSession>().Settings[gameType];

    public static bool HasSetting(QBGameType gameType) => SessionState.Get<PerSession>().Settings.ContainsKey(gameType);

    /// <summary>Chooses the drawn layers. Called when the mode's screens have loaded.</summary>
    public void Init()
    {
        cullingMask = ~(int)NeverDrawn;
        if (QBGameControllerBase.GameMode == QBGameMode.Play)
            cullingMask &= ~(int)LayerFlags.Logic;
        isLogicRendered = (cullingMask & (int)LayerFlags.Logic) != 0;
        MainCamera.CullingMask = BlueModeEnabled ? (int)LayerFlags.CamRotateTarget : cullingMask;
    }

    /// <summary>Draws the hidden world once without showing it, so that everything it needs is ready when the world opens.</summary>
    public void RehearseWorld()
    {
        if (maskMode == MaskMode.Default)
            return;
        var (mask, light, position, rotation) = (MainCamera.CullingMask, MainCamera.Light, Transform.Position, Transform.Rotation);
        (MainCamera.CullingMask, MainCamera.Light, MainCamera.Fog) = (cullingMask, null, true);
        // Roughly what the player will see, and not from ground level.
        Transform.SetPose(position + 2 * Vector3.UnitY, Rotations.FromAngles(0, Rotations.ToAngles(rotation).Y, 0));
        MainCamera.RenderNow();
        Transform.SetPose(position, rotation);
        (MainCamera.CullingMask, MainCamera.Light, MainCamera.Fog) = (mask, light, false);
    }

    /// <summary>Activates another set of cameras. Both stacks stay unchanged.</summary>
    public void SetCameraController(QBCameraController controller)
    {
        cameraController?.Deactivate();
        cameraController = controller;
        controller.Activate();
    }

    /// <summary>Called once a frame, after everything has moved.</summary>
    public void UpdateCamera()
    {
        if (cameraController is null)
            return;
        cameraController.UpdateCamera(ProtectedTransform);
        TransitionCamera.UpdateCamera(cameraController, ProtectedTransform);
        if (CurrentCamera.OrNull() is not { } camera)
            return;
        camera.OnViewSettled();
        MainCamera.Near = Math.Clamp(camera.CameraRadius * NearShare, MinNear, ordinaryNear);
        TertiaryCamera.Near = MainCamera.Near;
    }

    /// <summary>
    /// Moves from the present view to the current camera, even if that changes meanwhile. Immediate while the world is covered.
    /// </summary>
    /// <param name="entersWorld">Whether play begins or continues with it.</param>
    public void StartTransitionCam(float transitionTime, bool soft, bool entersWorld = false)
    {
        if (entersWorld)
            entryEnd = Time.Now + transitionTime;
        TransitionCamera.InitTransition(Camera.IsScreenCovered ? 0 : transitionTime, soft);
    }

    public void CancelTransitionCam() => TransitionCamera.AbortTransition();

    /// <summary>Sets the input that cameras must ignore from now on.</summary>
    public void IgnoreInputTypes(IgnoreInputTypes inputTypes) => OnIgnoreInputTypes?.Invoke(this, new(inputTypes));

    /// <summary>Whether the object held by an editor tool is also visible through other objects.</summary>
    public void ShowHeldThroughWalls(bool shows)
    {
        (TertiaryCamera.ReplacementShader, TertiaryCamera.Shadows) = (shows ? TransparentMultiplyColor : null, !shows);
        TertiaryCameraActive = shows;
    }

    public void PlayPlingSound() => PlingSound.Play();

    public void EnableScreenOptimizer() => ScreenSizeOptimizer.Enabled = true;

    protected override void OnCreate()
    {
        SessionState.Set(this);
        ordinaryNear = MainCamera.Near;
        // Only the first time: a scene that loads while the game is muted must not take 0 for the normal volume.
        baseVolume ??= Audio.Volume;
        Mute = false;
    }

    sealed class PerSession
    {
        public readonly Dictionary<QBGameType, ICameraSettings> Settings = [];
        public Listeners<Action> OnCameraSettingAdded;
        public Listeners<Action<bool>> OnMuteChange;
        public bool Mute;
    }

    void RenderLogic(bool renderLogic)
    {
        isLogicRendered = renderLogic;
        if (renderLogic)
            MainCamera.CullingMask |= (int)LayerFlags.Logic;
        else
            MainCamera.CullingMask &= ~(int)LayerFlags.Logic;
    }
}

public enum MaskMode
{
    Default,

    /// <summary>Only the avatar in front of the sky.</summary>
    AvatarLobbyFocus,

    SkyBoxOnly,
}

/// <summary>
/// Input that is currently used by something else, such as an editor tool. Cameras only check <see cref="MouseMovement"/>.
/// </summary>
[Flags]
public enum IgnoreInputTypes
{
    None = 0,
    MouseMovement = 1,
    MouseLeft = 2,
    MouseRight = 4,
    MouseScroll = 8,
    Keys = 16,
    Avatar = 32,
    AvatarIgnoreY = 64,
}

public sealed class OnIgnoreInputTypesArgs(IgnoreInputTypes inputTypes) : EventArgs
{
    public IgnoreInputTypes InputTypes { get; } = inputTypes;
}
