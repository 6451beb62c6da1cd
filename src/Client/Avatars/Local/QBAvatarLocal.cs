using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Avatars;

/// <summary>
/// An avatar of the local player. It is inactive until the player switches to it. Then its modes handle the player's input, and its state
/// is sent to the screens.
/// </summary>
[Kind(WorldObjectType.PlayModeAvatar, AvatarOwner.ThisPlayer)]
public sealed partial class QBAvatarLocal : QBAvatar, ILocalObject, ISpawnRoleLocal
{
    readonly AvatarRespawnHandler avatarRespawnHandler;

    /// <summary>Used by the modes in which the avatar can move.</summary>
    readonly IAvatarInputController inputController =
        QBGameControllerBase.GameMode == QBGameMode.CharacterEditor ? new AvatarInputController() : new AvatarInputControllerAndroid();

    /// <summary>Receives the avatar's state; null while it is inactive.</summary>
    SpawnRoleDataReceiver? spawnRoleDataReceiver;

    QBTriggerHandler triggerHandler = null!;
    AvatarLocalModes avatarLocalModes = null!;
    string currAnim = "";
    float previousHealth, previousShield;

    public QBAvatarLocal(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        avatarRespawnHandler = new(this);
        OwnHands = SceneObject.Get<IPlayerHands>()!;
    }

    /// <summary>Raised when the player wants to use a nearby object.</summary>
    public event Action? OnUse;

    public AvatarLocal AvatarLocal => (AvatarLocal)Avatar;

    public AvatarMotor RigidBody { get; private set; } = null!;

    public AvatarInteractable InteractableLocal { get; private set; } = null!;

    /// <summary>The skills of its class.</summary>
    public WorldObjectSkillDataManager Skills { get; private set; } = null!;

    /// <summary>Id of the object that defines the avatar's class; -1 for the default class.</summary>
    public int SpawnId { get; set; } = -1;

    public bool IsSpawnRoleActive => spawnRoleDataReceiver is { IsActive: true };

    public AvatarRuntimeState CurrentState => avatarLocalModes.CurrentState;

    public Vector3 LookAtPos => WorldPosition + Vector3.UnitY;

    public override Vector3 VelocityRelative => RigidBody.OrNull() is { Enabled: true } motor ? motor.Velocity : VelocityInSeat;

    public override Vector3 VelocityAbsolute => vehicleRigidBody.OrNull()?.Velocity ?? VelocityRelative;

    public override bool IsOnFoot => RigidBody.OrNull() is { Grounded: true };

    /// <summary>The tier required for its class.</summary>
    public GamePassTier GetTierRequirement => Creator?.Tier ?? GamePassTier.Tier0;

    /// <summary>Whether its class is available to the player's team. The player may have changed teams since choosing it.</summary>
    public bool IsForTeam => QBGameControllerBase.WOCM.GetWorldObjectClient(SpawnId)?.StartingTeam is not { } team
        || team == QBTeam.None || team == QBGameControllerBase.LocalPlayer.Team;

    /// <summary>Whether the avatar faces the direction in which it shoots, even without aiming.</summary>
    public bool ForceRotateAvatarToFiringDirection { get; set; }

    /// <summary>Whether the player has requested another class and the server hasn't responded yet.</summary>
    public bool IsSuspended { get; private set; }

    protected override bool IsLocal => true;

    ISpawnRoleCreator? Creator => QBGameControllerBase.WOCM.GetWorldObjectClient(SpawnId) as ISpawnRoleCreator;

    public override void Initialize()
    {
        Skills = new();
        Skills.Initialize(PavuroSettingTools.CreateFromValues(Data!,
            AttributePrototypeSettingsManager.GetRoot(AttributeSettingWoType.Avatar),
            AttributeSettingsFactory.PavuroSettingValueFactoryAttributeSettings));
        base.Initialize();
        RigidBody = SceneObject.Add(new AvatarMotor());
        triggerHandler = SceneObject.Add(new QBTriggerHandler());
        InteractableLocal = SceneObject.Add(new AvatarInteractable());
        InteractableLocal.Init(Modifiers, Health, MaxHealth, Shield, Skills);
        InteractableLocal.OnDamageTaken += RelayDamageEvent;
        InteractableLocal.OnNewSafePosition += RelayNewSafePosition;
        RigidBody.Init(InteractableLocal, CharacterControllerCenterOffset, this, Skills);
        RigidBody.OnJump += () => spawnRoleDataReceiver?.NotifyJump();
        avatarLocalModes = new(this);
        (previousHealth, previousShield) = (Health.Value, Shield.Value);
        Shield.OnChange += _ => OnShieldChange(Shield.Value);
        Health.OnChange += _ => OnHealthChange(Health.Value);
        UpdateMaxHealth();
        RigidBody.GetSizeState.CameraScaleEvent += (_, size) => ScaleCamera(size.Scale);
        InteractableLocal.ModifierPackages.OnDisableVehiclesEvent += (_, _) => LeaveSeat();
        InteractableLocal.OnShieldReplenished += SceneObject.Add(new AvatarShieldDecay { Shield = Shield }).ResetDecayTimer;
        PositionChanged += (_, _) => spawnRoleDataReceiver?.Position.Value = WorldPosition;
        RotationChanged += (_, _) => spawnRoleDataReceiver?.Rotation.Value = WorldRotation;
        ScaleChanged += (_, _) => spawnRoleDataReceiver?.Scale.Value = Scale;
        OnSeatedChanged += isSeated => spawnRoleDataReceiver?.IsSeated.Value = isSeated;
        Begin();
    }

    public void Activate(int idFrom, SpawnRoleDataReceiver receiver, Vector3 position, Quaternion rotation)
    {
        IsSuspended = false;
        SetNetworkObject(true);
        // Only changes are sent. The server must know that a new life begins, even if the avatar was playing when it became inactive.
        SpawnRoleModeTypes.Value = (int)SpawnRoleModeType.Hidden;
        SubscribeToExternalEvents();
        spawnRoleDataReceiver = receiver;
        if (QBGameControllerBase.LocalPlayer.IsReady && QBGameControllerBase.PlayModeUI is { InLobbyState: true } screens)
            screens.InLobbyState = false;
        SetToSpawnTransform();
        var previous = QBGameControllerBase.WOCM.GetWorldObjectClient(idFrom);
        // Builders start a playtest at the position where they were flying.
        if (previous is QBBuildModeAvatar)
        {
            SetTransform(position, rotation);
            receiver.LastRespawnType.Value = LastRespawnType.None;
        }
        BindReceiver(receiver);
        Cameras.ActivateCameraController();
        SetMode(idFrom == Id || QBGameControllerBase.Game.IsRoundOver ? AvatarRuntimeState.Hidden : AvatarRuntimeState.Playing);
        SceneObject.SetActive(true);
        Creator?.IsTaken = true;
        QBGameControllerBase.Game.PlayerController.SetAvatarLocalObject(this);
        if (idFrom >= 1 && previous is not null)
            ResetView(previous.WorldRotation);
        CullingApiWrapper.SetDistanceReferencePoint(Transform);
        OnHealthBoostedChanged();
    }

    public void DeActivate(int idTo, SpawnRoleDataReceiver receiver)
    {
        SetMode(AvatarLocalModes.GetStartState());
        OwnHands.Empty();
        InteractableLocal.ClearModifiers();
        UnsubscribeFromExternalEvents();
        SceneObject.SetActive(false);
        Creator?.IsTaken = false;
        spawnRoleDataReceiver = null;
        QBGameControllerBase.Game.PlayerController.RemoveAvatarLocalObject();
        var network = QBGameControllerBase.Game.TransformNetworkManager;
        // Leaving a vehicle while the request was pending has started the reports again.
        if (network.GetNetworkObject(Id) is not null)
            network.RemoveNetworkObject(Id);
    }

    public void Suspend()
    {
        // The player has chosen another class before the server responded.
        if (IsSuspended)
            return;
        IsSuspended = true;
        if (IsInVehicle)
            vehicle!.Leave(this);
        RemoveNetworkObject();
    }

    public void UnSuspend()
    {
        if (!IsSuspended)
            return;
        IsSuspended = false;
        SetNetworkObject(true);
    }

    /// <summary>Ignores late hits on the avatar of the player's previous class.</summary>
    public override void ReceiveInteractionPackage(InteractionData data, QBPlayer? player)
    {
        if (IsSpawnRoleActive)
            base.ReceiveInteractionPackage(data, player);
    }

    public InputToInGameAction? Update(InputToInGameAction? interactionMap)
    {
        avatarLocalModes.CurrentMode.FrameUpdate(interactionMap!);
        return interactionMap;
    }

    public IInputToPlayerMovement? FixedUpdate(IInputToPlayerMovement? movementMap)
    {
        avatarLocalModes.CurrentMode.FixedUpdate(movementMap!);
        return movementMap;
    }

    public override void UpdateControllerLateUpdate()
    {
        base.UpdateControllerLateUpdate();
        if (IsSpawnRoleActive)
            avatarLocalModes.CurrentMode.LateUpdate();
    }

    public void SetMode(AvatarRuntimeState mode) => avatarLocalModes.SetMode(mode);

    /// <summary>Starts an animation here and on other clients. The current one isn't restarted.</summary>
    public void SetAnimation(string animationState)
    {
        if (animationState == currAnim)
            return;
        currAnim = animationState;
        var change = DataDictionary.Take();
        (change["state"], change["timeStamp"]) = (animationState, ValueBox.Of(QBNetworkGame.ServerTimeInMilliSeconds));
        Animation.Value = change;
        change.ReturnToPool();
    }

    public override void Destroy()
    {
        UnsubscribeFromExternalEvents();
        (LimbManager as AvatarLimbManagerLocal)?.Destroy();
        base.Destroy();
    }

    protected override void AvatarStateChangedHandler(object? mode)
    {
        base.AvatarStateChangedHandler(mode);
        spawnRoleDataReceiver?.SpawnRoleMode.Value = (SpawnRoleModeType)(int)mode!;
    }

    /// <summary>Transfers the new body and its parts to the server.</summary>
    protected override void AttachBody(QBBody body)
    {
        base.AttachBody(body);
        body.Visible = QBGameControllerBase.IsPlaying;
        var requests = QBGameControllerBase.OperationRequests;
        requests.TransferOwnership(body.Id, 0);
        foreach (var part in body.Children)
            requests.TransferOwnership(part.Id, 0);
    }

    protected override AvatarLimbManager CreateLimbManager(QBBodyObject body)
    {
        (LimbManager as AvatarLimbManagerLocal)?.Destroy();
        return new AvatarLimbManagerLocal(Transform, body, SceneObject.Get<AvatarEnabledChangeHandler>(), LimbRotationRuntimeData);
    }

    void BindReceiver(SpawnRoleDataReceiver receiver)
    {
        Size.Value = Skills.HasSkill(AvatarAttributeSettingType.Size) ? Skills.GetSkillFloatValue(AvatarAttributeSettingType.Size) : 1;
        receiver.Size.Value = Size.Value;
        receiver.ReviveState.Value = new();
        (receiver.Position.Value, receiver.Rotation.Value) = (WorldPosition, WorldRotation);
        receiver.DefaultScale.Value = receiver.Scale.Value = Scale;
        receiver.WoId.Value = Id;
        receiver.MaxHealth.Value = MaxHealth.Value;
        receiver.TierRequirement.Value = GetTierRequirement;
    }
}
