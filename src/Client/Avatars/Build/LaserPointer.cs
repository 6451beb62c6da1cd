using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Avatars;

/// <summary>
/// The pointer of a builder: a small cube next to the eyes, with a ray to the current target. Other players see it next to the avatar.
/// Editor tools control it through <see cref="LaserCommandsManager"/>.
/// </summary>
public sealed class LaserPointer : Component
{
    const string TargetX = "tx", TargetY = "ty", TargetZ = "tz", State = "st", Fires = "fire", CubeMaterial = "cm";

    /// <summary>In seconds: the interval between messages about the target, and the maximum time that a single use shows the ray.</summary>
    const float SyncInterval = 0.4f, MaxActivation = 0.2f;

    /// <summary>Rates per second for fading the ray and for moving its end.</summary>
    const float FadeSpeed = 4, TargetSpeed = 20, IdleTurnSpeed = 10, IdleReachSpeed = 5;

    /// <summary>Distance in meters of the target while the pointer is idle.</summary>
    const float IdleReach = 10;

    /// <summary>In meters: height above the feet and distance from the avatar at which other players see the cube.</summary>
    const float RemoteHeight = 1, RemoteDistance = 1.25f;

    /// <summary>Relative to the eyes: on the lower right, next to the tools.</summary>
    static readonly Vector3 offset = new(0.45f, -0.27f, 0.7f);

    static readonly Color objectColor = new(0, 1, 0), deleteColor = new(1, 0, 0), editColor = new(0, 0, 1);

    QBRuntimeDataVariable currentItem = null!;
    Color beamColor = deleteColor;
    Vector3 relativeTarget, shownTarget;
    LaserPointerState state;
    float lastSyncTime, activeUntil = float.PositiveInfinity, alpha;
    byte cubeMaterial = QBMaterialRepository.DEFAULT_MATERIAL_ID;
    bool isLocal, isActive, wasActive, isTargetSent = true;

    public required MeshRenderer Cube { get; set; }

    public required LineRenderer Beam { get; set; }

    /// <summary>Materials of the cube while objects are inserted, transformed and deleted.</summary>
    public required Material InsertingMaterial { get; set; }

    public required Material TransformingMaterial { get; set; }

    public required Material DeleteMaterial { get; set; }

    static LaserCommandsManager Commands => QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.LaserCommands;

    /// <param name="avatar">The builder's avatar.</param>
    /// <param name="currentItem">The runtime value that sends the pointer's state to other players.</param>
    public void Initialize(bool isLocal, QBRuntimeDataVariable currentItem, SceneObject avatar)
    {
        (this.isLocal, this.currentItem) = (isLocal, currentItem);
        Object.SetParent(avatar, keepWorldPose: false);
        relativeTarget = Transform.Forward * IdleReach;
        Beam.Points = new Vector3[2];
        if (isLocal)
        {
            Cube.Object.SetParent(MainCameraManager.Instance.Object, keepWorldPose: false);
            Cube.Transform.LocalPosition = offset;
            Commands.OnCubeMaterialChanged += SetCurrentCubeMaterial;
            Commands.OnActivateLaserForDuration += ActivateLaserForDuration;
            Commands.OnChangeState += ChangeState;
            Commands.OnLaserActiveChanged += SetLaserActiveState;
            Commands.OnUpdatePosition += UpdatePosition;
        }
        else
        {
            currentItem.OnChange += OnStateChanged;
            OnStateChanged(currentItem.Value);
        }
        ApplyMaterialForState();
    }

    protected override void OnEnable() => Cube.Object.SetActive(true);

    protected override void OnDisable() => Cube.OrNull()?.Object.SetActive(false);

    protected override void OnDestroy()
    {
        // The cube is attached to the camera.
        Cube.OrNull()?.Object.Destroy();
        if (!isLocal || !QBGameControllerBase.IsAlive)
            return;
        Commands.OnCubeMaterialChanged -= SetCurrentCubeMaterial;
        Commands.OnActivateLaserForDuration -= ActivateLaserForDuration;
        Commands.OnChangeState -= ChangeState;
        Commands.OnLaserActiveChanged -= SetLaserActiveState;
        Commands.OnUpdatePosition -= UpdatePosition;
    }

    protected override void LateUpdate()
    {
        isActive &= Time.Now < activeUntil;
        if (isLocal && (isActive != wasActive || !isTargetSent && Time.Now > lastSyncTime + SyncInterval))
            Send();
        wasActive = isActive;
        var head = Cube.Transform;
        if (!isLocal)
            head.Position = Transform.Position + new Vector3(0, RemoteHeight, 0)
                + Vectors.Normalize((head.Position + relativeTarget - Transform.Position) with { Y = 0 }) * RemoteDistance;
        if (relativeTarget != Vector3.Zero)
            head.LookAt(head.Position + relativeTarget);
        alpha = Numbers.MoveTowards(alpha, isActive ? 1 : 0, Time.Delta * FadeSpeed);
        Beam.Enabled = alpha > 0;
        Beam.StartColor = Beam.EndColor = beamColor.WithAlpha(alpha);
        Beam.Points[0] = head.Position;
        if (isActive)
            Beam.Points[1] = head.Position + shownTarget;
        if (isLocal && alpha == 0)
            LookAhead(head);
        shownTarget = Vector3.Lerp(shownTarget, relativeTarget, MathF.Min(1, Time.Delta * TargetSpeed));
    }

    public void SetLaserCubeVisible(bool isVisible) => Cube.Enabled = isVisible;

    void SetLaserActiveState(bool active) => (isActive, activeUntil) = (active, float.PositiveInfinity);

    void ActivateLaserForDuration(float seconds) => (isActive, activeUntil) = (true, Time.Now + MathF.Min(seconds, MaxActivation));

    void SetCurrentCubeMaterial(byte material)
    {
        cubeMaterial = material;
        ApplyMaterialForState();
        Send();
    }

    void ChangeState(LaserPointerState newState)
    {
        state = newState;
        ApplyMaterialForState();
        Send();
    }

    /// <summary>Sends the target a little later.</summary>
    void UpdatePosition(Vector3 target) => (relativeTarget, isTargetSent) = (target - Cube.Transform.Position, false);

    /// <summary>Always sends the full state, because players who join later only receive the last message.</summary>
    void Send()
    {
        (lastSyncTime, isTargetSent) = (Time.Now, true);
        currentItem.Value = new DataDictionary
        {
            [HeldItem.Type] = (int)AvatarItemType.LaserPointer, [State] = (byte)state, [CubeMaterial] = cubeMaterial, [Fires] = isActive,
            [TargetX] = relativeTarget.X, [TargetY] = relativeTarget.Y, [TargetZ] = relativeTarget.Z,
        };
    }

    void OnStateChanged(object? value)
    {
        if (value is not DataDictionary record)
            return;
        relativeTarget = new(Read(TargetX, relativeTarget.X), Read(TargetY, relativeTarget.Y), Read(TargetZ, relativeTarget.Z));
        state = (LaserPointerState)Read(State, (byte)state);
        cubeMaterial = Read(CubeMaterial, cubeMaterial);
        isActive = Read(Fires, isActive);
        ApplyMaterialForState();

        T Read<T>(string key, T known) => record.TryGetValue(key, out object? newValue) && newValue is T number ? number : known;
    }

    void ApplyMaterialForState()
    {
        (Cube.SharedMaterial, beamColor) = state switch
        {
            LaserPointerState.Inserting => (InsertingMaterial, objectColor),
            LaserPointerState.Transforming => (TransformingMaterial, objectColor),
            LaserPointerState.DeletingCubes => (DeleteMaterial, deleteColor),
            LaserPointerState.Idle => (MaterialLoader.Current!.CubeModelMaterial, beamColor),
            _ => (MaterialLoader.Current!.CubeModelMaterial, editColor),
        };
        if (Cube.SharedMaterial == MaterialLoader.Current!.CubeModelMaterial)
            Cube.Object.Get<MeshFilter>()!.Mesh = QBMaterialRepository.Current.GetMaterial(cubeMaterial).Mesh;
    }

    /// <summary>Slowly follows the view.</summary>
    void LookAhead(Transform head)
    {
        var eyes = MainCameraManager.Instance.Transform;
        var wanted = Vectors.Normalize(eyes.Position + eyes.Forward * IdleReach - head.Position);
        var direction = Vectors.Normalize(Vector3.Lerp(head.Forward, wanted, MathF.Min(1, Time.Delta * IdleTurnSpeed)));
        relativeTarget = direction * Numbers.Lerp(relativeTarget.Length(), IdleReach, MathF.Min(1, Time.Delta * IdleReachSpeed));
    }
}
