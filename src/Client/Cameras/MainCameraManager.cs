using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Cameras;

/// <summary>
/// Owns the camera through which the world is seen: has it posed by the camera on top of the active avatar's stack, leads from one view
/// to the next, and chooses which layers are drawn.
/// </summary>
public sealed class MainCameraManager : Component
{
    const LayerFlags NeverDrawn = LayerFlags.UXElement | LayerFlags.Preview | LayerFlags.Hidden | LayerFlags.UXElementSecondary;

    /// <summary>How near things are drawn, as a share of the room around a camera: the corners of the picture stay within it.</summary>
    const float NearShare = 0.35f, NearestNear = 0.01f;

    [OutlivesSessions("One that ends in silence mustn't leave it to the next.")]
    static float? baseVolume;

    QBCameraController? cameraController;
    ProtectedTransform? protectedTransform;
    MaskMode maskMode;
    int cullingMask = -1;
    int openedFrame = -1;
    float ordinaryNear;
    bool isLogicRendered;

    /// <summary>Told of each setting, also of one that changes nothing.</summary>
    public static ref Listeners<Action<bool>> OnMuteChange => ref SessionState.Get<Kept>().OnMuteChange;

    public static ref Listeners<Action> OnCameraSettingAdded => ref SessionState.Get<Kept>().OnCameraSettingAdded;

    /// <summary>Cameras on the stack hear by it which input belongs to somebody else.</summary>
    public event EventHandler<OnIgnoreInputTypesArgs>? OnIgnoreInputTypes;

    /// <summary>The one in the scene.</summary>
    public static MainCameraManager Instance => SessionState.Find<MainCameraManager>()!;

    public required Camera MainCamera { get; set; }

    public required Camera SecondaryCamera { get; set; }

    /// <summary>Shows what an editor tool holds, through <see cref="TransparentMultiplyColor"/>.</summary>
    public required Camera TertiaryCamera { get; set; }

    public required TransitionCamera TransitionCamera { get; set; }

    public required AudioSource PlingSound { get; set; }

    public required ScreenSizeOptimizer ScreenSizeOptimizer { get; set; }

    public required Shader TransparentMultiplyColor { get; set; }

    /// <summary>Silences the game.</summary>
    public static bool Mute
    {
        get => SessionState.Get<Kept>().Mute;
        set
        {
            SessionState.Get<Kept>().Mute = value;
            Audio.Volume = value ? 0 : baseVolume ?? 1;
            OnMuteChange.All?.Invoke(value);
        }
    }

    public ProtectedTransform ProtectedTransform => protectedTransform ??= new(Transform);

    /// <summary>What the sky is drawn with; none for the scene's own.</summary>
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
    /// On whose upper edge the avatar stands while he is alone before the sky; without one he stands on the lower edge of the screen.
    /// </summary>
    public Rect? Pedestal { get; set; }

    /// <summary>Whether the world has become visible in this frame, in play mode and not behind the loading screen.</summary>
    public bool HasJustOpened => openedFrame == Time.Frame;

    /// <summary>Whether the view is on its way to the current camera.</summary>
    public bool IsInTransition => TransitionCamera.TransitionPercentage < 1;

    /// <summary>The camera that shows the world; none before an avatar has set one.</summary>
    public QBCameraBase? CurrentCamera => cameraController?.CurCamera;

    public bool IsCameraControllerSet => cameraController is not null;

    public Vector3 FireDirection => Transform.Forward;

    /// <summary>Where shots start: before whatever the camera touches.</summary>
    public Vector3 FireOrigin => Transform.Position + Transform.Forward * (CurrentCamera.OrNone()?.CameraRadius ?? 0);

    /// <summary>Told to those who hide what would stand in the way of the avatar alone. Set by <see cref="CamMaskMode"/> too.</summary>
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
            if (value == MaskMode.Default && maskMode != value && !Camera.AreCovered && QBGameControllerBase.GameMode == QBGameMode.Play)
                openedFrame = Time.Frame;
            maskMode = value;
            // Without the world no dark sea lies below the horizon either.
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

    /// <summary>One for each type of game.</summary>
    public static void RegisterCameraWithSettings(QBGameType gameType, ICameraSettings settings)
    {
        SessionState.Get<Kept>().Settings.Add(gameType, settings);
        OnCameraSettingAdded.All?.Invoke();
    }

    public static void UnRegisterCameraWithSettings(QBGameType gameType) => SessionState.Get<Kept>().Settings.Remove(gameType);

    /// <summary>Ask <see cref="HasSetting"/> first.</summary>
    public static ICameraSettings GetSettings(QBGameType gameType) => SessionState.Get<Kept>().Settings[gameType];

    public static bool HasSetting(QBGameType gameType) => SessionState.Get<Kept>().Settings.ContainsKey(gameType);

    /// <summary>The screens of a mode have come: what it draws is settled.</summary>
    public void Init()
    {
        cullingMask = ~(int)NeverDrawn;
        if (QBGameControllerBase.GameMode == QBGameMode.Play)
            cullingMask &= ~(int)LayerFlags.Logic;
        isLogicRendered = (cullingMask & (int)LayerFlags.Logic) != 0;
        MainCamera.CullingMask = BlueModeEnabled ? (int)LayerFlags.CamRotateTarget : cullingMask;
    }

    /// <summary>
    /// Draws the world that is out of sight, for nobody: all that this takes for the first time is there when the world opens.
    /// </summary>
    public void RehearseWorld()
    {
        if (maskMode == MaskMode.Default)
            return;
        var (mask, light, position, rotation) = (MainCamera.CullingMask, MainCamera.Light, Transform.Position, Transform.Rotation);
        (MainCamera.CullingMask, MainCamera.Light, MainCamera.Fog) = (cullingMask, null, true);
        // About as he will see it, and not from the ground.
        Transform.SetPose(position + 2 * Vector3.UnitY, Rotations.FromAngles(0, Rotations.ToAngles(rotation).Y, 0));
        MainCamera.RenderNow();
        Transform.SetPose(position, rotation);
        (MainCamera.CullingMask, MainCamera.Light, MainCamera.Fog) = (mask, light, false);
    }

    /// <summary>The stacks of both stay as they are.</summary>
    public void SetCameraController(QBCameraController controller)
    {
        cameraController?.Deactivate();
        cameraController = controller;
        controller.Activate();
    }

    /// <summary>Once a frame, when everything has moved.</summary>
    public void UpdateCamera()
    {
        if (cameraController is null)
            return;
        cameraController.UpdateCamera(ProtectedTransform);
        TransitionCamera.UpdateCamera(cameraController, ProtectedTransform);
        if (CurrentCamera.OrNone() is not { } camera)
            return;
        camera.OnViewSettled();
        MainCamera.Near = Math.Clamp(camera.CameraRadius * NearShare, NearestNear, ordinaryNear);
        TertiaryCamera.Near = MainCamera.Near;
    }

    /// <summary>
    /// Leads from the present view to the current camera's, whichever that will be; at once while nobody sees the world yet.
    /// </summary>
    public void StartTransitionCam(float transitionTime, bool soft) =>
        TransitionCamera.InitTransition(Camera.AreCovered ? 0 : transitionTime, soft);

    public void CancelTransitionCam() => TransitionCamera.AbortTransition();

    /// <summary>Input that cameras must leave alone from now on.</summary>
    public void IgnoreInputTypes(IgnoreInputTypes inputTypes) => OnIgnoreInputTypes?.Invoke(this, new(inputTypes));

    /// <summary>What an editor tool holds is seen behind everything that hides it, too.</summary>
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
        // Only once: a scene that is loaded while the game is silent must not take silence for the ordinary volume.
        baseVolume ??= Audio.Volume;
        Mute = false;
    }

    sealed class Kept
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

/// <summary>What the main camera draws.</summary>
public enum MaskMode
{
    Default,

    /// <summary>The avatar alone in front of the sky.</summary>
    AvatarLobbyFocus,

    SkyBoxOnly,
}

/// <summary>Input that belongs to somebody else for now, an editor tool for example. Cameras heed <see cref="MouseMovement"/>.</summary>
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
