using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>A player's avatar in play mode, with the runtime values that its owner sends to other clients.</summary>
public abstract partial class QBAvatar : QBGroup, IUpdatecontrollerSubscriberLateUpdate
{
    const int NoSeat = -1;

    protected QBAvatar(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        InteractionFlags = InteractionFlags.None;
        PlayInteractionType = PlayInteractionType.HandlesHits;
        Health = RuntimeDataVariables.New<float>(LiveValue.Health, 0.2f, writeThrough: false);
        MaxHealth = RuntimeDataVariables.New<int>(LiveValue.MaxHealth, 0, writeThrough: true);
        Shield = RuntimeDataVariables.NewClampedFloat(LiveValue.Shield, 0.2f, writeThrough: false, 0, 100);
        IsFiring = RuntimeDataVariables.New(LiveValue.IsFiring, 0, writeThrough: false);
        Modifiers = RuntimeDataVariables.New(LiveValue.Modifiers, 1, writeThrough: false);
        CurrentItem = RuntimeDataVariables.New(LiveValue.CurrentItem, 0, writeThrough: true);
        SpawnRoleModeTypes = RuntimeDataVariables.New(LiveValue.SpawnRoleModeType, 0, writeThrough: true);
        Animation = RuntimeDataVariables.New(LiveValue.Animation, 0, writeThrough: false);
        LimbRotationRuntimeData = new(RuntimeDataVariables);
        LayerUtil.SetLayerRecursively(Transform, LayerUtil.GetLayerNumber(LayerFlags.Player));
        Avatar = SceneObject.Get<Avatar>()!;
        Hands = SceneObject.Get<IAvatarHands>()!;
        Size = RuntimeDataVariables.NewClampedFloat(LiveValue.Size, 0, writeThrough: true, 0.01f, 10);
    }

    /// <summary>Raised when the avatar has taken or left a seat.</summary>
    public event Action<bool>? OnSeatedChanged;

    /// <summary>Offset from the feet to the center of the body.</summary>
    public static Vector3 CharacterControllerCenterOffset { get; } = new(0, AvatarMotor.Height / 2, 0);

    public QBRuntimeDataVariableT<float> Health { get; }

    public QBRuntimeDataVariableT<int> MaxHealth { get; }

    public QBRuntimeDataVariableClampedFloat Shield { get; }

    public QBRuntimeDataVariable IsFiring { get; }

    public QBRuntimeDataVariable Modifiers { get; }

    /// <summary>The held item.</summary>
    public QBRuntimeDataVariable CurrentItem { get; }

    public QBRuntimeDataVariable SpawnRoleModeTypes { get; }

    public QBRuntimeDataVariable Animation { get; }

    public LimbRotationRuntimeData LimbRotationRuntimeData { get; }

    public QBRuntimeDataVariableClampedFloat Size { get; }

    /// <summary>The component of the avatar's template.</summary>
    public Avatar Avatar { get; }

    public IAvatarHands Hands { get; }

    /// <summary>In units per second, relative to the ground.</summary>
    public abstract Vector3 VelocityRelative { get; }

    /// <summary>Speed of the ground below the feet of a seated avatar, for example while it runs in a ball.</summary>
    public Vector3 VelocityInSeat { get; set; }

    /// <summary>In units per second, in world space.</summary>
    public abstract Vector3 VelocityAbsolute { get; }

    /// <summary>Whether the avatar's footsteps can be heard.</summary>
    public virtual bool IsOnFoot => true;

    /// <summary>Whether the avatar celebrates at a time attack flag, where it jumps without leaving the ground.</summary>
    public bool IsCelebrating =>
        ((DataDictionary)Modifiers.Value!).ContainsKey(BodyEffects.All[AvatarModifierPackageType.TimeAttackFlagDebriefSlow].Key);

    public bool IsSeated => SeatID != NoSeat;

    /// <summary>Id of the avatar's seat; -1 for none.</summary>
    public int SeatID
    {
        get
        {
            if (RunTimeData.TryGetValue(LiveValue.Seat, out object? seat) && seat is int id)
                return id;
            Log.Error("QBAvatar does not contain key seat");
            return NoSeat;
        }
        set
        {
            bool wasSeated = IsSeated;
            RunTimeData[LiveValue.Seat] = value;
            // Only balls set it, and it would otherwise apply in the next vehicle.
            VelocityInSeat = default;
            if (wasSeated != IsSeated)
                OnSeatedChanged?.Invoke(IsSeated);
        }
    }

    public override bool IsCarried => IsSeated;

    protected abstract bool IsLocal { get; }

    /// <summary>Returns the visible avatar of a player; null while the player is building or not in the world.</summary>
    public static QBAvatar? FindSeen(QBPlayer player) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId) is QBAvatar avatar && avatar.SceneObject.IsActive ? avatar : null;

    public override void Initialize()
    {
        base.Initialize();
        Avatar.Initialize(this, IsLocal);
        Avatar.InteractionDataHandlerBase.OrNull()?.FindWorldObjectParent();
        InitializeBody();
        Modifiers.OnChange += modifiers => Avatar.UpdateModifiers((DataDictionary)modifiers!);
        Avatar.UpdateModifiers((DataDictionary)Modifiers.Value!);
        SpawnRoleModeTypes.OnChange += AvatarStateChangedHandler;
        Size.OnChange += _ => ApplySize();
        ApplySize();
        UpdateController.AddLateUpdateObject(this);
    }

    public override void Destroy()
    {
        base.Destroy();
        UpdateController.RemoveLateUpdateObject(this);
    }

    /// <summary>Whether the avatar is in one of the given modes: playing, dead, or hidden while its player is in the lobby.</summary>
    public bool IsInMode(SpawnRoleModeType mask) => ((SpawnRoleModeType)SpawnRoleModeTypes.Get<int>() & mask) != 0;

    public override IMovingAnchor? FindRide(Vector3 position, int serverMilliseconds, IMovingAnchor? before) =>
        QBGameControllerBase.Game.Movers.FindRide(position, serverMilliseconds, before);

    /// <summary>Called before the avatar takes a seat.</summary>
    public virtual void BeforeVehicleEntered()
    {
    }

    /// <summary>Called when the avatar has taken a seat.</summary>
    public virtual void OnEnterVehicle(IVehicle vehicle) => Avatar.OnEnterVehicle();

    public void OnLeaveVehicle() => Avatar.OnExitVehicle();

    /// <summary>The last step of <see cref="Initialize"/>. The avatar stays inactive until its player uses it.</summary>
    protected void Begin()
    {
        foreach (var part in SceneObject.GetAll<IAvatarPart>())
            part.Begin(this);
        SceneObject.SetActive(false);
        QBGameControllerBase.Game.QBPlayerContainer.GetPlayerUnsafe(OwnerActorNr)?.NotifyAvatarCreated(Id);
    }

    /// <summary>Hidden avatars can't be touched.</summary>
    protected virtual void AvatarStateChangedHandler(object? mode)
    {
        Avatar.SetTangible(!IsInMode(SpawnRoleModeType.Hidden));
        Avatar.OnModeChange((SpawnRoleModeType)(int)mode!);
    }

    void ApplySize() => Scale = new(Size.Value);
}
