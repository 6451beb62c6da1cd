using Pavuro.Client.Avatar;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Vehicles;

/// <summary>
/// What players can drive. The client of the one who took the wheel last moves it, and tells the others where it is and how it fares; also
/// when he has left it.
/// </summary>
public abstract partial class QBVehicleBase : QBBlueprintBase, IVehicle, IShowsBulletImpact
{
    /// <summary>How much of the way out leads upwards.</summary>
    const float ExitVehicleMomentumModifier = 7;

    /// <summary>Seconds in which the vehicle's velocity counts for whoever jumps off.</summary>
    const float ExitStep = 0.02f;

    const float CullingRadius = 4;
    const int CullingBand = 3;

    readonly VehicleBaseObject parts;
    EditableCubeModelWrapper? wrapper;
    CullingSubscriberDynamic? cullingSubscriber;
    LocalObjectsBase? localObjects;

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

    /// <summary>Players get copies of it; this one stays.</summary>
    public bool IsInSpawner { get; private set; }

    public VehicleSeatManager Seats => parts.Seats;

    public VehicleVisualizationBase Visualization => parts.Visualization;

    public BulletImpactVisualizer BulletImpactVisualizer => parts.BulletImpactVisualizer;

    public virtual bool LeavesHandsFree => false;

    /// <summary>The health with which this kind of vehicle starts, and the most that it can have.</summary>
    public float DefaultHealth => Kind.GetRuntimeVariables().GetDataValue<float>(LiveValue.Health);

    /// <summary>What players have built of it.</summary>
    internal QBCubeModelInstance? Hull => wrapper?.CubeModel;

    /// <summary>What its end does to those around it, and where, seen from its middle.</summary>
    protected abstract (float Damage, float Radius, float Shockwave, Vector3 Place) Blast { get; }

    /// <summary>An avatar takes a seat and moves along from now on.</summary>
    public void Enter(QBAvatar vehicleUser, byte seatID)
    {
        vehicleUser.BeforeVehicleEntered();
        Seats.AttachWorldObjectToSeat(vehicleUser, seatID);
        if (vehicleUser is QBAvatarLocal driver)
        {
            localObjects ??= CreateLocalObjects(Seats.Seats[seatID], driver);
            QBGameControllerBase.Game.PlayerController.Push(localObjects);
            driver.SetAnimation("Idle");
            localObjects.Enter();
        }
        else
        {
            localObjects?.Destroy();
            localObjects = null;
        }
        Welcome(vehicleUser);
    }

    /// <summary>An avatar sits there from now on, or did so before this player came.</summary>
    internal void Welcome(QBAvatar vehicleUser)
    {
        vehicleUser.OnEnterVehicle(this);
        VehicleEntered(vehicleUser);
    }

    public void Leave(QBAvatarLocal passenger) => Leave(passenger, leaveBecauseOfServer: false);

    /// <param name="leaveBecauseOfServer">The server has thrown him out.</param>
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

    /// <summary>An avatar gets up.</summary>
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
            return;
        SceneObject.Add(new InteractionDataHandler());
        cullingSubscriber = new(CullingRadius, CullingBand, Visualization.Object);
        IsVehicleDead.OnChange += _ => Explode();
        SetNetworkObject(OwnerActorNr != 0 && OwnerActorNr == QBGameControllerBase.LocalPlayerOrNone?.ActorNr);
    }

    public override void InitializeInventory()
    {
        base.InitializeInventory();
        wrapper = WrapHull();
        Visualization.ShowStill(this);
    }

    /// <summary>One box around the whole: most of it are no parts that builders could select.</summary>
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

    /// <summary>The builder goes on with the cubes of its hull, which keeps still for him.</summary>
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

    public override void Destroy()
    {
        cullingSubscriber?.Destroy();
        localObjects?.Destroy();
        base.Destroy();
    }

    /// <summary>The hull, with the limits within which builders may change it; none where there is nothing to change.</summary>
    protected virtual EditableCubeModelWrapper? WrapHull() => null;

    /// <summary>An avatar has sat down, on any client.</summary>
    protected virtual void VehicleEntered(QBAvatar vehicleUser)
    {
    }

    /// <summary>For the player at this machine, who takes that seat.</summary>
    protected abstract LocalObjectsBase CreateLocalObjects(VehicleSeatBase seat, QBAvatarLocal vehicleUser);

    static Vector3 CalculateVehicleExitMomentum(Vector3 velocity)
    {
        var momentum = velocity / ExitStep / 2;
        return momentum with { Y = momentum.Y + momentum.Length() / ExitVehicleMomentumModifier };
    }

    /// <summary>Every client lets its own player feel it; one breaks the ground for all.</summary>
    void Explode()
    {
        if (!IsDead)
            return;
        var (damage, radius, shockwave, place) = Blast;
        place = WorldPosition + Vector3.Transform(place, WorldRotation);
        SharedWorldObjectGameplayFunctions.Explosion.Explode(TemplatePool.Instance.ParticleExplosion, place, damage, radius, shockwave,
            local: true, null, WorldIDsRecursive());
        if (localObjects is not null)
            QBGameControllerBase.Game.World.RuntimeEventManager?.SendRuntimeEvent(
                new ExplosionEvent(RuntimeEventType.Bazooka, place, Vector3.UnitY));
    }
}
