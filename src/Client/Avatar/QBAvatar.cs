using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>A player's figure in play, with the values that its owner shares with the others.</summary>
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

    /// <summary>It has sat down or got up.</summary>
    public event Action<bool>? OnSeatedChanged;

    /// <summary>From the feet to the middle of the body.</summary>
    public static Vector3 CharacterControllerCenterOffset { get; } = new(0, AvatarMotor.Height / 2, 0);

    public QBRuntimeDataVariableT<float> Health { get; }

    public QBRuntimeDataVariableT<int> MaxHealth { get; }

    public QBRuntimeDataVariableClampedFloat Shield { get; }

    public QBRuntimeDataVariable IsFiring { get; }

    public QBRuntimeDataVariable Modifiers { get; }

    /// <summary>What it holds.</summary>
    public QBRuntimeDataVariable CurrentItem { get; }

    public QBRuntimeDataVariable SpawnRoleModeTypes { get; }

    public QBRuntimeDataVariable Animation { get; }

    public LimbRotationRuntimeData LimbRotationRuntimeData { get; }

    public QBRuntimeDataVariableClampedFloat Size { get; }

    /// <summary>The part of it that the template brings along.</summary>
    public Avatar Avatar { get; }

    public IAvatarHands Hands { get; }

    /// <summary>In units a second, as its feet feel it.</summary>
    public abstract Vector3 VelocityRelative { get; }

    /// <summary>How fast the ground goes by under a seated avatar's feet, as in a ball in which it runs.</summary>
    public Vector3 VelocityInSeat { get; set; }

    /// <summary>In units a second, in the world.</summary>
    public abstract Vector3 VelocityAbsolute { get; }

    /// <summary>Whether its steps are to be heard.</summary>
    public virtual bool IsOnFoot => true;

    public bool IsSeated => SeatID != NoSeat;

    /// <summary>The seat in which it sits; -1 for none.</summary>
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
            if (wasSeated != IsSeated)
                OnSeatedChanged?.Invoke(IsSeated);
        }
    }

    public override bool IsCarried => IsSeated;

    protected abstract bool IsLocal { get; }

    /// <summary>The one that is seen of a player now; none while he builds or isn't in the world.</summary>
    public static QBAvatar? FindSeen(QBPlayer player) =>
        QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId) is QBAvatar avatar && avatar.SceneObject.IsActive ? avatar : null;

    public override void Initialize()
    {
        base.Initialize();
        Avatar.Initialize(this, IsLocal);
        Avatar.InteractionDataHandlerBase.OrNone()?.FindWorldObjectParent();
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

    /// <summary>It plays, is dead, or isn't seen because its player is in the lobby.</summary>
    public bool IsInMode(SpawnRoleModeType mask) => ((SpawnRoleModeType)SpawnRoleModeTypes.Get<int>() & mask) != 0;

    public override IRide? FindRide(Vector3 position, int serverMilliseconds, IRide? before) =>
        QBGameControllerBase.Game.Movers.FindRide(position, serverMilliseconds, before);

    /// <summary>It is about to take a seat.</summary>
    public virtual void BeforeVehicleEntered()
    {
    }

    /// <summary>It sits there from now on.</summary>
    public virtual void OnEnterVehicle(IVehicle vehicle) => Avatar.OnEnterVehicle();

    public void OnLeaveVehicle() => Avatar.OnExitVehicle();

    /// <summary>The last step of <see cref="Initialize"/>: it waits for being played.</summary>
    protected void Begin()
    {
        foreach (var part in SceneObject.GetAll<IAvatarPart>())
            part.Begin(this);
        SceneObject.SetActive(false);
        QBGameControllerBase.Game.QBPlayerContainer.GetPlayerUnsafe(OwnerActorNr)?.NotifyAvatarCreated(Id);
    }

    /// <summary>Who is hidden can't be touched.</summary>
    protected virtual void AvatarStateChangedHandler(object? mode)
    {
        Avatar.SetTangible(!IsInMode(SpawnRoleModeType.Hidden));
        Avatar.OnModeChange((SpawnRoleModeType)(int)mode!);
    }

    void ApplySize() => Scale = new(Size.Value);
}
