namespace Pavuro.Client.Avatar;

/// <summary>
/// Lets the player walk: keys lead the motor, a camera follows, and who falls off the world or gets stuck begins anew. Until the
/// avatar has its modes, this is all it does.
/// </summary>
public sealed class WalkingAvatar : Component, IMotorAPI, IFollowedAvatar
{
    /// <summary>So far below the lowest ground nobody comes back.</summary>
    const float deepestFall = 30;

    readonly InputToPlayerMovement input = new();
    readonly List<MeshRenderer> visible = [];
    (Vector3 Position, float Yaw) start;
    AvatarLocal? parts;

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

    /// <summary>A body so near that one would look through it isn't drawn.</summary>
    public void SetTransparency(float factor)
    {
        Object.CollectBelow(visible, includeInactive: true);
        foreach (var renderer in visible)
            renderer.Enabled = factor > 0.5f;
        visible.Clear();
    }

    /// <summary>Puts the avatar somewhere else.</summary>
    public void GoTo(Vector3 position, float yaw)
    {
        Transform.SetPose(position, Rotation = Rotations.FromAngles(0, yaw, 0));
        Motor.Reset();
        MainCameraManager.Instance.OrNone()?.CurrentCamera?.Reset();
    }

    /// <summary>The owner was put somewhere else: the body follows, and from now on the player begins here.</summary>
    public void Reset()
    {
        start = (Transform.Position, Transform.Angles.Y);
        if (Motor is not null)
            BeginAnew();
    }

    protected override void Start()
    {
        Current = this;
        Rotation = Transform.Rotation;
        start = (Transform.Position, Transform.Angles.Y);
        Interactable = Object.Add(new AvatarInteractable { LooksForParent = false });
        Motor = Object.Add(new AvatarMotor { LooksForParent = false });
        Motor.Init(Interactable, new(0, AvatarMotor.Height / 2, 0), Owner, new(), Surroundings);
        Motor.Reset();
        parts = Get<AvatarLocal>();
        parts?.Initialize(this);
        parts?.CameraController?.ActivateCameraController();
        parts?.CameraController?.SetCamera(CameraType.ThirdPerson);
        Motor.GetSizeState.CameraScaleEvent += (_, size) => ScaleCamera(size.Scale);
    }

    protected override void FixedUpdate()
    {
        if (Motor is null)
            return;
        input.HandleInputState(fromFrameUpdate: false);
        Jump = input.Jump;
        Direction = Vectors.Normalize(Vector3.Transform(input.Direction, Heading()));
        if (Direction != Vector3.Zero)
            Rotation = Rotations.Look(Direction);
        Motor.FixedUpdateFunction(this);
        if (Motor.Controller.Transform.Position.Y < LowestGround() - deepestFall)
            BeginAnew();
    }

    protected override void Update()
    {
        input.HandleInputState(fromFrameUpdate: true);
        // The cursor is free at first. Who clicks on the world plays; Escape gives the cursor back.
        if (Input.WentDown(Key.MouseLeft) && !Interface.IsPointerOver)
            Input.CursorLocked = true;
        else if (Input.WentDown(Key.Escape))
            Input.CursorLocked = false;
        Motor.UpdateFunction();
        if (Motor.IsStuck())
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

    void BeginAnew() => GoTo(start.Position, start.Yaw);

    static Quaternion Heading() => Rotations.FromAngles(0, MainCameraManager.Instance.OrNone()?.Transform.Angles.Y ?? 0, 0);
}
