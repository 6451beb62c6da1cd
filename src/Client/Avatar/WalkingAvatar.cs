using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>
/// Lets the player walk: keys lead the motor, a camera follows, and who dies, falls off the world or gets stuck begins anew. Until
/// the avatar has its modes, this is all it does.
/// </summary>
public sealed class WalkingAvatar : Component, IMotorAPI, IFollowedAvatar
{
    /// <summary>So far below the lowest ground nobody comes back.</summary>
    const float deepestFall = 30;

    /// <summary>Degrees a second.</summary>
    const float turningSpeed = 900;

    const float swimStartProximity = 0.6f;

    /// <summary>Seconds off the ground after which legs no longer run: a step down or a bump is less.</summary>
    const float longestStep = 0.25f;

    (Vector3 Position, float Yaw) start;
    IInputToPlayerMovement input = new InputToPlayerMovement();
    AvatarLocal? parts;
    AvatarFader? fader;
    AvatarSound? sound;
    BoneAnimation? figure;
    bool isJumping;
    float airSeconds, fallingSpeed;
    float? deadUntil;

    /// <summary>The one that the player is now.</summary>
    public static WalkingAvatar? Current { get; private set; }

    /// <summary>Whose figure it is; none in scenes without a world.</summary>
    public QBWorldObjectClient? Owner { get; set; }

    /// <summary>In place of the session's.</summary>
    public MotorSurroundings? Surroundings { get; set; }

    public AvatarMotor Motor { get; private set; } = null!;

    public AvatarInteractable Interactable { get; private set; } = null!;

    /// <summary>How low the world reaches.</summary>
    public Func<float> LowestGround { get; set; } = () => QBGameControllerBase.WOCM?.WorldBounds.Min.Y ?? 0;

    public Vector3 Direction { get; set; }

    public Quaternion Rotation { get; set; }

    public bool Jump { get; private set; }

    int IFollowedAvatar.Id => Owner?.Id ?? -1;

    public Vector3 VelocityRelative => Motor.Velocity;

    public void SetTransparency(float factor) => fader.OrNone()?.SetTransparency(factor);

    /// <summary>Puts the avatar somewhere else.</summary>
    public void GoTo(Vector3 position, float yaw)
    {
        Transform.SetPose(position, Rotation = Rotations.FromAngles(0, yaw, 0));
        Motor.Reset();
        MainCameraManager.Instance.OrNone()?.CurrentCamera.OrNone()?.Reset();
    }

    /// <summary>The owner was put somewhere else: the body follows, and from now on the player begins here.</summary>
    public void Reset()
    {
        start = (Transform.Position, Transform.Angles.Y);
        if (Motor != null)
            BeginAnew();
    }

    protected override void Start()
    {
        Current = this;
        Rotation = Transform.Rotation;
        start = (Transform.Position, Transform.Angles.Y);
        fader = Get<AvatarFader>();
        sound = Get<AvatarSound>();
        figure = Object.GetBelow<BoneAnimation>();
        if (Owner is null)
            figure.OrNone()?.Attach(null, isLocal: true);
        Interactable = Object.Add(new AvatarInteractable { LooksForParent = false });
        Motor = Object.Add(new AvatarMotor { LooksForParent = false });
        Motor.Init(Interactable, new(0, AvatarMotor.Height / 2, 0), Owner, new(), Surroundings);
        Motor.Reset();
        parts = Get<AvatarLocal>();
        if (parts.OrNone() is { HasStick: true })
            input = new InputToPlayerMovementAndroid();
        parts.OrNone()?.Initialize(this);
        parts.OrNone()?.CameraController.OrNone()?.ActivateCameraController();
        parts.OrNone()?.CameraController.OrNone()?.SetCamera(CameraType.ThirdPerson);
        Interactable.OnDamageTaken += (amount, _, _) => OnDamage(amount);
        Motor.OnWallJump += () => sound.OrNone()?.HandleWallJump();
        Motor.OnActiveBounce += () => sound.OrNone()?.HandleActiveBounce();
        Motor.GetSizeState.CameraScaleEvent += (_, size) => ScaleCamera(size.Scale);
    }

    protected override void FixedUpdate()
    {
        if (Motor == null)
            return;
        input.HandleInputState(fromFrameUpdate: false);
        Jump = input.Jump && deadUntil is null;
        Direction = deadUntil is null ? Vectors.Normalize(Vector3.Transform(input.Direction, Heading())) : Vector3.Zero;
        if (Direction != Vector3.Zero)
            Rotation = Rotations.TurnTowards(Rotation, Rotations.Look(Direction), turningSpeed * Time.FixedDelta);
        Motor.FixedUpdateFunction(this);
        HandleLeaps();
        if (deadUntil is null)
            SetAnimationState();
        if (Motor.Controller.Transform.Position.Y < LowestGround() - deepestFall)
            BeginAnew();
    }

    protected override void Update()
    {
        input.HandleInputState(fromFrameUpdate: true);
        HandleFocus();
        Motor.UpdateFunction();
        if (deadUntil is null ? Motor.IsStuck() : Time.Now > deadUntil)
            BeginAnew();
    }

    protected override void OnDestroy()
    {
        if (Current == this)
            Current = null;
    }

    /// <summary>The larger the avatar, the further off its camera.</summary>
    static void ScaleCamera(float scale)
    {
        var type = QBGameControllerBase.Game?.GameType ?? QBGameType.Classic;
        if (MainCameraManager.HasSetting(type))
            MainCameraManager.GetSettings(type).ScaleCameraValues(scale);
    }

    /// <summary>In the lobby another camera shows the avatar. Who is new there looks at his player, and begins when he plays.</summary>
    void HandleFocus()
    {
        var avatar = Owner as QBAvatarLocal;
        bool isNew = avatar?.IsInMode(SpawnRoleModeType.Hidden) == true && QBGameControllerBase.IsInitialized;
        bool isInLobby = QBGameControllerBase.PlayModeUI is { InLobbyState: true };
        bool isShownInLobby = MainCameraManager.Instance.OrNone()?.CurrentCamera is LobbyStateCamera;
        if (isInLobby != isShownInLobby && parts.OrNone()?.CameraController.OrNone() is { } cameras)
        {
            if (isInLobby)
            {
                var view = isNew ? Rotations.FromAngles(0, start.Yaw, 0) : MainCameraManager.Instance.Transform.Rotation;
                if (isNew)
                    GoTo(start.Position, start.Yaw + 180);
                cameras.PushCamera(CameraType.LobbyState);
                cameras.LobbyStateCamera.SetRotation(view);
            }
            else
            {
                cameras.RemoveCamera(CameraType.LobbyState);
            }
        }
        if (isNew && !isInLobby)
        {
            avatar!.SetMode(SpawnRoleModeType.Playing);
            BeginAnew();
        }
    }

    void HandleLeaps()
    {
        if (Motor.IsJumping && !isJumping)
            sound.OrNone()?.HandleJump();
        isJumping = Motor.IsJumping;
        if (!Motor.Grounded)
        {
            airSeconds += Time.FixedDelta;
            fallingSpeed = -Motor.Velocity.Y;
            return;
        }
        if (airSeconds > longestStep && fallingSpeed > 0 && Motor.WaterProximity < swimStartProximity)
            sound.OrNone()?.HandleLanding(fallingSpeed);
        airSeconds = 0;
    }

    void SetAnimationState()
    {
        if (Motor.WaterProximity >= swimStartProximity)
        {
            Show("Swim");
        }
        else if (!isJumping && airSeconds < longestStep)
        {
            Show(Direction == Vector3.Zero ? "Idle" : "Walk");
        }
        else
        {
            // Only changes are shown: a jump in the air needs one.
            if (Motor.IsAirJumping)
                Show("Idle");
            Show("Jump");
        }
    }

    void Show(string movement)
    {
        if (Owner is QBAvatarLocal avatar)
            avatar.SetAnimation(movement);
        else
            figure.OrNone()?.StartAnimation(movement, 0);
    }

    void OnDamage(float amount)
    {
        (Owner as QBAvatarLocal)?.ShowHealth(Interactable.Health);
        if (deadUntil is not null || amount <= 0)
            return;
        sound.OrNone()?.HandleDamage();
        if (Interactable.Health > 0)
            return;
        deadUntil = Time.Now + QBLocalPlayer.RespawnDuration;
        sound.OrNone()?.HandleDeath();
        Show("Dead");
        (Owner as QBAvatarLocal)?.SetMode(SpawnRoleModeType.Dead);
        parts.OrNone()?.CameraController.OrNone()?.SetCamera(CameraType.DeadCamera);
    }

    void BeginAnew()
    {
        if (deadUntil is not null)
        {
            deadUntil = null;
            // Up at once: nobody is to be seen getting up in another place.
            figure.OrNone()?.Play("Idle");
            (Owner as QBAvatarLocal)?.SetMode(SpawnRoleModeType.Playing);
            parts.OrNone()?.CameraController.OrNone()?.SetCamera(CameraType.ThirdPerson);
        }
        Interactable.Revive();
        (Owner as QBAvatarLocal)?.ShowHealth(Interactable.Health);
        GoTo(start.Position, start.Yaw);
    }

    static Quaternion Heading() => Rotations.FromAngles(0, MainCameraManager.Instance.OrNone()?.Transform.Angles.Y ?? 0, 0);
}
