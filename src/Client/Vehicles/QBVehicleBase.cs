using Pavuro.Client.Avatars;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Vehicles;

/// <summary>
/// A vehicle that players can drive. The client of the last driver moves it and sends its position and state, even after the driver has
/// left.
/// </summary>
public abstract partial class QBVehicleBase : QBBlueprintBase, IVehicle, IShowsBulletImpact
{
    /// <summary>The upward part of the exit impulse is its length divided by this.</summary>
    const float ExitVehicleMomentumModifier = 7;

    /// <summary>Time in seconds by which the vehicle's velocity is divided for the exit impulse.</summary>
    const float ExitStep = 0.02f;

    const float CullingRadius = 4;
    const int CullingBand = 3;

    readonly VehicleBaseObject parts;
    EditableCubeModelWrapper? wrapper;
    CullingSubscriberDynamic? cullingSubscriber;
    LocalObjectsBase? localObjects;
    bool hasExploded;

    protected QBVehicleBase(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        parts = (VehicleBaseObject)Component!;
        PlayInteractionType = PlayInteractionType.HandlesHits;
        IsVehicleDead = RuntimeDataVariables.New(LiveValue.IsDead, 0, writeThrough: true);
        Health = RuntimeDataVariables.NewClampedFloat(LiveValue.Health, 0.2f, writeThrough: false, 0, DefaultHealth);
        Shield = RuntimeDataVariables.NewClampedFloat(LiveValue.Shield, 0.2f, writeThrough: false, 0, DefaultHealth);
        Modifiers = RuntimeDataVariables.New(LiveValue.Modifiers, 1, writeThrough: false);
    }

    public QBRuntimeDataVariable IsVehicleDead { get; }

    public QBRuntimeDataVariableClampedFloat Health { get; }

    public QBRuntimeDataVariableClampedFloat Shield { get; }

    public QBRuntimeDataVariable Modifiers { get; }

    public bool IsDead => (bool)IsVehicleDead.Value!;

    /// <summary>Whether this is the template of a vehicle spawner. Players get copies of it.</summary>
    public bool IsInSpawner { get; private set; }

    public VehicleSeatManager Seats => parts.Seats;

    public VehicleVisualizationBase Visualization => parts.Visualization;

    public BulletImpactVisualizer BulletImpactVisualizer => parts.BulletImpactVisualizer;

    public virtual bool LeavesHandsFree => false;

    /// <summary>The initial and maximum health of this type of vehicle.</summary>
    public float DefaultHealth => Kind.GetRuntimeVariables().GetDataValue<float>(LiveValue.Health);

    /// <summary>The hull that players have built.</summary>
    internal QBCubeModelInstance? Hull => wrapper?.CubeModel;

    /// <summary>The explosion when the vehicle is destroyed. Its position is relative to the vehicle's center.</summary>
    protected abstract (float Damage, float Radius, float Shockwave, Vector3 Place) Blast { get; }

    /// <summary>Puts an avatar into a seat, where it moves with the vehicle.</summary>
    public void Enter(QBAvatar vehicleUser, byte seatID)
    {
        vehicleUser.BeforeVehicleEntered();
        if (vehicleUser is not QBAvatarLocal)
        {
            // While the vehicle still belongs to the local player, because trigger volumes ignore those of others.
            localObjects?.Destroy();
            localObjects = null;
        }
        Seats.AttachWorldObjectToSeat(vehicleUser, seatID);
        if (vehicleUser is QBAvatarLocal driver)
        {
            localObjects ??= CreateLocalObjects(Seats.Seats[seatID], driver);
            QBGameControllerBase.Game.PlayerController.Push(localObjects);
            driver.SetAnimation("Idle");
            localObjects.Enter();
        }
        Welcome(vehicleUser);
    }

    /// <summary>Called when an avatar has taken a seat, or for those that were in one before the local player joined.</summary>
    internal void Welcome(QBAvatar vehicleUser)
    {
        vehicleUser.OnEnterVehicle(this);
        VehicleEntered(vehicleUser);
    }

    public void Leave(QBAvatarLocal passenger) => Leave(passenger, leaveBecauseOfServer: false);

    /// <param name="leaveBecauseOfServer">Whether the server has removed the avatar from the vehicle.</param>
    internal void Leave(QBAvatarLocal passenger, bool leaveBecauseOfServer)
    {
        var impulse = passenger.RigidBody.Velocity;
        if (!QBGameControllerBase.Game.PlayerVehicles.DetachWorldObjectFromVehicle(passenger.Id, leaveBecauseOfServer))
            return;
        localObjects?.Leave();
        if (SceneObject.Get<QBRigidBody>() is { } body)
            impulse = CalculateVehicleExitMomentum(body.Velocity);
        Detach(passenger);
        passenger.OnLeaveVehicle(impulse);
    }

    /// <summary>Lifts the vehicle if the terrain was restored around it. Otherwise, its driver would be crushed when getting out.</summary>
    internal void LeaveGround()
    {
        if (SceneObject.Get<VehicleMotorBase>() is not { Controller: var body } motor || body.HasRoomAt(WorldPosition + body.Center))
            return;
        WorldPosition = body.FindRoomAbove(WorldPosition);
        motor.Reset();
        (QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(Id) as QBNetworkReporter)?.Jump();
    }

    /// <summary>Removes an avatar from its seat.</summary>
    internal void Detach(QBAvatar vehicleUser)
    {
        Seats.DetachFromSeat(vehicleUser);
        vehicleUser.PickupOwner.AdditionalIgnoreWOIDS = null;
    }

    public override void Initialize()
    {
        base.Initialize();
        IsInSpawner = Group is QBWorldObjectSpawnerVehicle;
        foreach (var part in Children.OfType<QBCubeModelInstance>())
        {
            part.PlayInteractionType = PlayInteractionType.ParentHandlesHits;
            part.EnableCulling();
        }
        wrapper = WrapHull();
        Visualization.Init(this);
        LayerUtil.SetLayerRecursively(Transform, nameof(LayerFlags.Default), nameof(LayerFlags.Player));
        Seats.Init(this);
        if (IsInSpawner)
        {
            // Players can stand in a parked vehicle, and shots can't destroy it.
            PlayInteractionType = PlayInteractionType.ExcludeFromInteraction;
            return;
        }
        SceneObject.Add(new InteractionDataHandler());
        // It contains the motor's sound, and the weapon and driver of some vehicles.
        cullingSubscriber = new(CullingRadius, CullingBand, Visualization.Object) { IsAudible = true };
        hasExploded = IsDead;
        IsVehicleDead.OnChange += _ => Explode();
        SetNetworkObject(OwnerActorNr != 0 && OwnerActorNr == QBGameControllerBase.LocalPlayerOrNull?.ActorNr);
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        wrapper = WrapHull();
        Visualization.ShowStill(this);
    }

    /// <summary>A single box around the vehicle, because most of its parts can't be selected individually.</summary>
    public override void Select(Color color)
    {
        AddSelectionBox(color);
        Selected = true;
    }

    public override void DeSelect()
    {
        base.DeSelect();
        RemoveSelectionBox();
    }

    /// <summary>Opens the hull's cubes for editing and stops the animation meanwhile.</summary>
    public override bool OnEnterObject(IEditorStateMachine editor)
    {
        if (wrapper is null)
            return false;
        Visualization.Enabled = false;
        editor.EnterGroup(this);
        return wrapper.OnEnterObject(editor);
    }

    public override bool OnExitObject(IEditorStateMachine editor)
    {
        Visualization.Enabled = !IsInSpawner;
        return wrapper?.OnExitObject(editor) ?? false;
    }

    public override IMovingAnchor? FindRide(Vector3 position, int serverMilliseconds, IMovingAnchor? before)
    {
        var height = Visualization.Underside * Vector3.UnitY;
        return QBGameControllerBase.Game.Movers.FindRide(position - height, serverMilliseconds, (before as Ride)?.Ground) is { } ground
            ? new Ride(ground, height)
            : null;
    }

    public override void Destroy()
    {
        cullingSubscriber?.Destroy();
        localObjects?.Destroy();
        base.Destroy();
    }

    /// <summary>Returns the hull with the limits for editing it; null if it can't be edited.</summary>
    protected virtual EditableCubeModelWrapper? WrapHull() => null;

    /// <summary>Called on every client when an avatar has taken a seat.</summary>
    protected virtual void VehicleEntered(QBAvatar vehicleUser)
    {
    }

    /// <summary>Called when the local player takes a seat.</summary>
    protected abstract LocalObjectsBase CreateLocalObjects(VehicleSeatBase seat, QBAvatarLocal vehicleUser);

    static Vector3 CalculateVehicleExitMomentum(Vector3 velocity)
    {
        var momentum = velocity / ExitStep / 2;
        return momentum with { Y = momentum.Y + momentum.Length() / ExitVehicleMomentumModifier };
    }

    /// <summary>Every client applies the damage to its own player. Only one of them damages the ground.</summary>
    void Explode()
    {
        // If the driver's client is busy, the server and later that client report the wreck.
        bool isOld = hasExploded;
        hasExploded = IsDead;
        if (isOld || !IsDead)
            return;
        QBGameControllerBase.Game.TransformNetworkManager.CatchUp(Id);
        var (damage, radius, shockwave, place) = Blast;
        place = WorldPosition + Vector3.Transform(place, WorldRotation);
        SharedWorldObjectGameplayFunctions.Explosion.Explode(TemplatePool.Instance.ParticleExplosion, place, damage, radius, shockwave,
            local: true, null, WorldIDsRecursive());
        if (localObjects is not null)
            QBGameControllerBase.Game.World.RuntimeEventManager?.SendRuntimeEvent(
                new ExplosionEvent(RuntimeEventType.Bazooka, place, Vector3.UnitY));
    }

    /// <summary>The center of a vehicle on a moving object.</summary>
    /// <param name="Ground">Below the center.</param>
    sealed record Ride(IMovingAnchor Ground, Vector3 Height) : IMovingAnchor
    {
        public Vector3? Position => Ground.Position + Height;

        public object Carrier => Ground.Carrier;
    }
}
