using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Avatar;

/// <summary>
/// A builder's pointer: a small cube beside his eyes, and a ray from there to what he works on. Others see it beside his figure. His
/// tools steer it through <see cref="LaserCommandsManager"/>.
/// </summary>
public sealed class LaserPointer : Component
{
    const string TargetX = "tx", TargetY = "ty", TargetZ = "tz", State = "st", Fires = "fire", CubeMaterial = "cm";

    /// <summary>Seconds between two messages about the target, and for which a tool that was used once lights the ray.</summary>
    const float SyncInterval = 0.4f, LongestActivation = 0.2f;

    /// <summary>A second: how fast the ray comes and goes, and how fast its end follows.</summary>
    const float FadeSpeed = 4, TargetSpeed = 20, IdleTurnSpeed = 10, IdleReachSpeed = 5;

    /// <summary>Metres ahead at which it looks when there is nothing to do.</summary>
    const float IdleReach = 10;

    /// <summary>Metres above a figure's feet, and beside it, where others see the cube.</summary>
    const float RemoteHeight = 1, RemoteDistance = 1.25f;

    /// <summary>Seen from the eyes: low on the right, beside the tools.</summary>
    static readonly Vector3 offset = new(0.45f, -0.27f, 0.7f);

    static readonly Color objectColor = new(0, 1, 0), deleteColor = new(1, 0, 0), editColor = new(0, 0, 1);

    QBRuntimeDataVariable currentItem = null!;
    Color beamColor = deleteColor;
    Vector3 relativeTarget, shownTarget;
    LaserPointerState state;
    float lastSyncTime, activeUntil = float.PositiveInfinity, alpha;
    byte cubeMaterial = QBMaterialRepository.DEFAULT_MATERIAL_ID;
    bool isLocal, isActive, wasActive, isTargetTold = true;

    public required MeshRenderer Cube { get; set; }

    public required LineRenderer Beam { get; set; }

    /// <summary>What the cube is made of while things are put down, moved and taken away.</summary>
    public required Material InsertingMaterial { get; set; }

    public required Material TransformingMaterial { get; set; }

    public required Material DeleteMaterial { get; set; }

    static LaserCommandsManager Commands => QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.LaserCommands;

    /// <param name="avatar">The builder's figure.</param>
    /// <param name="currentItem">Where its owner tells the others.</param>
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

    protected override void OnDisable() => Cube.OrNone()?.Object.SetActive(false);

    protected override void OnDestroy()
    {
        // It hangs on the camera.
        Cube.OrNone()?.Object.Destroy();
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
        if (isLocal && (isActive != wasActive || !isTargetTold && Time.Now > lastSyncTime + SyncInterval))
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

    void ActivateLaserForDuration(float seconds) => (isActive, activeUntil) = (true, Time.Now + MathF.Min(seconds, LongestActivation));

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

    /// <summary>The others hear of it a little later.</summary>
    void UpdatePosition(Vector3 target) => (relativeTarget, isTargetTold) = (target - Cube.Transform.Position, false);

    /// <summary>Always all of it: who comes later hears only the last message.</summary>
    void Send()
    {
        (lastSyncTime, isTargetTold) = (Time.Now, true);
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

        T Read<T>(string key, T known) => record.TryGetValue(key, out object? told) && told is T number ? number : known;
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

    /// <summary>Slowly follows the eyes.</summary>
    void LookAhead(Transform head)
    {
        var eyes = MainCameraManager.Instance.Transform;
        var wanted = Vectors.Normalize(eyes.Position + eyes.Forward * IdleReach - head.Position);
        var direction = Vectors.Normalize(Vector3.Lerp(head.Forward, wanted, MathF.Min(1, Time.Delta * IdleTurnSpeed)));
        relativeTarget = direction * Numbers.Lerp(relativeTarget.Length(), IdleReach, MathF.Min(1, Time.Delta * IdleReachSpeed));
    }
}
