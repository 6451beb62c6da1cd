/*
 * Moves an avatar by the input axes and lets keys switch between the cameras that follow it. Start
 * fetches the body, equips a toy item and prepares the cameras, then enters the first place.
 * Update handles the keys and walks, and LateUpdate moves the camera afterwards, so that the
 * camera sees where the avatar ended up in this frame. The link runs both ways: Walk takes its
 * heading from the main camera.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Items;
using Pavuro.Client.Physics;
using Pavuro.Client.World;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>Walks on even ground wherever there is room, followed by a camera of each kind.</summary>
sealed class Stroller : Component, IFollowedAvatar
{
    const float Speed = 5;

    static readonly Vector3 girth = new(0.4f, 0.85f, 0.4f), middle = new(0, 0.95f, 0);
    /// <summary>
    /// The order assigns the keys: entry i is on Digit1 + i, so LobbyState, the third, is on 3. A
    /// sixth entry would share its key with the touch camera in Update.
    /// </summary>
    static readonly CameraType[] cameras =
        [CameraType.ThirdPerson, CameraType.FirstPersonCamera, CameraType.LobbyState, CameraType.GhostCamera, CameraType.DeadCamera];

    readonly Material solid = new("Lit");
    PlayCameras mouse = null!, touch = null!;
    AndroidVehicleCamera seat = null!;
    MeshRenderer body = null!;
    /// <summary>
    /// Index into Places, set by GoTo and advanced by the N key.
    /// </summary>
    int place;

    /// <summary>The positions that the N key cycles through, and the direction to look in at each.</summary>
    [Setting] internal (Vector3 Position, float Yaw)[] Places = [];

    int IFollowedAvatar.Id => -1;

    /// <summary>
    /// Zero while the avatar stands still or is blocked, otherwise Speed along the heading.
    /// </summary>
    public Vector3 VelocityRelative { get; private set; }

    public IFirstPersonItem? CurrentPickup { get; private set; }

    public SceneObject Torso => body.Object;

    /// <summary>
    /// A factor of 0.4 gives a new white material with an alpha of 0.4. From 1 on, the shared solid
    /// material comes back.
    /// </summary>
    public void SetTransparency(float factor) =>
        body.SharedMaterial = factor < 1 ? new("LitFade") { Color = Color.White with { A = factor } } : solid;

    protected override void Start()
    {
        // The body and the pickup are set before the cameras get this avatar, since Torso reads
        // body. The object needs a mesh renderer below it by now.
        body = Object.GetBelow<MeshRenderer>()!;
        CurrentPickup = Toy();
        mouse = CameraTemplates.Desktop().Copy().Get<PlayCameras>()!;
        touch = CameraTemplates.Mobile().Copy().Get<PlayCameras>()!;
        mouse.Initialize(this);
        touch.Initialize(this);
        seat = CameraTemplates.TouchVehicle(Transform).Copy(Object).Get<AndroidVehicleCamera>()!;
        seat.Initialize(this);
        // Places needs at least one entry here: GoTo indexes it, and the N key takes a remainder
        // by its length.
        GoTo(0);
        Input.CursorLocked = true;
    }

    protected override void Update()
    {
        for (int i = 0; i < cameras.Length; i++)
            if (Input.WentDown(Key.Digit1 + i))
                Show(mouse, cameras[i]);
        if (Input.WentDown(Key.Digit6))
            Show(touch, CameraType.ThirdPerson);
        if (Input.WentDown(Key.Digit7))
            mouse.PushCamera(seat);
        if (Input.WentDown(Key.Digit8))
            Fly();
        // Wraps around: with three places, (2 + 1) % 3 leads back to 0.
        if (Input.WentDown(Key.N))
            GoTo((place + 1) % Places.Length);
        Walk();
    }

    protected override void LateUpdate() => MainCameraManager.Instance.UpdateCamera();

    void GoTo(int place)
    {
        this.place = place;
        // The pose comes first, so that the camera is chosen and reset with the avatar already in
        // its new place.
        Transform.SetPose(Places[place].Position, Rotations.FromAngles(0, Places[place].Yaw, 0));
        Show(mouse, CameraType.ThirdPerson);
        MainCameraManager.Instance.CurrentCamera.OrNull()?.Reset();
    }

    void Show(PlayCameras set, CameraType camera)
    {
        set.ActivateCameraController();
        set.SetCamera(camera);
        // Read after the switch, to find the camera just chosen. An avatar with a yaw of 30 gives
        // the lobby camera a yaw of 210.
        if (MainCameraManager.Instance.CurrentCamera is LobbyStateCamera lobby)
            lobby.SetRotation(Transform.Rotation * Rotations.FromAngles(0, 180, 0));
    }

    /// <summary>Switches to a builder's camera that looks at the avatar.</summary>
    void Fly()
    {
        var builder = new QBGroup(new Dictionary<byte, object?>
        {
            [(byte)WorldObjectDataParameters.Id] = 2, [(byte)WorldObjectDataParameters.GroudId] = -1,
            [(byte)WorldObjectDataParameters.ItemId] = 0,
            [(byte)WorldObjectDataParameters.WorldObjectType] = WorldObjectType.Group,
            [(byte)WorldObjectDataParameters.Position] = new Vector3(-6, 4, -14),
            [(byte)WorldObjectDataParameters.Rotation] = Quaternion.Identity, [(byte)WorldObjectDataParameters.Scale] = Vector3.One,
            [(byte)WorldObjectDataParameters.Data] = new DataDictionary(),
        }, new Dictionary<int, QBWorldObjectClient>());
        var cameras = CameraTemplates.BuildMode().Copy().Get<AvatarCamerasDesktopBuildMode>()!;
        cameras.Initialize(builder);
        cameras.ActivateCameraController();
        cameras.SetCamera(CameraType.EditorCamera);
        cameras.JetPackCamera.FocusOnPosition(Transform.Position, 1);
    }

    void Walk()
    {
        // Takes just the yaw, so that looking up or down doesn't tilt the walk.
        var heading = Rotations.FromAngles(0, MainCameraManager.Instance.Transform.Angles.Y, 0);
        var way = Vector3.Transform(new(QBInputWrapper.GetAxisRaw("Horizontal"), 0, QBInputWrapper.GetAxisRaw("Vertical")), heading);
        VelocityRelative = Vector3.Zero;
        // Ignores input shorter than 0.1, as 0.1 squared is 0.01. Without this, normalizing a zero
        // vector would give NaN.
        if (way.LengthSquared() < 0.01f)
            return;
        way = Vector3.Normalize(way);
        Transform.Rotation = Rotations.Look(way);
        // Casts as far as this frame's step, 0.1 at 0.02 seconds. A hit cancels the whole step,
        // but the avatar has already turned.
        if (CollisionDetection.QBElipsoidCast(new(Transform.Position + middle, way), girth, Speed * Time.Delta, out _, null,
            (int)LayerFlags.Default))
            return;
        VelocityRelative = way * Speed;
        Transform.Position += VelocityRelative * Time.Delta;
    }

    ToyGun Toy()
    {
        var pose = SceneObject.Create("FirstPersonPose", Object);
        pose.Transform.LocalPosition = new(0.28f, -0.25f, 0.55f);
        var gun = SceneObject.Create("ToyGun", Object);
        gun.Transform.LocalPosition = new(0.45f, 1, 0.2f);
        gun.Add(new MeshFilter { Mesh = Shapes.SoftBox(new(0.08f, 0.12f, 0.5f), 0.02f) });
        gun.Add(new MeshRenderer { SharedMaterial = new("Lit") { Color = "#FFB224" } });
        // The pose is handed over before OnEquip runs.
        var toy = gun.Add(new ToyGun { FirstPersonTransform = pose.Transform });
        toy.OnEquip();
        return toy;
    }

    sealed class ToyGun : PickupItem
    {
        public override AvatarItemType Type => AvatarItemType.CenterGun;
    }
}
