/*
 * Gives a one-seat vehicle its weapon, shape and driving components. Initialize adds the pickup
 * owner to the vehicle, whoever drives it. The driving components come later, when the local
 * player sits down and the base class calls CreateLocalObjects because it has none yet. Subclasses
 * supply the size and the motor, and can override NewLocalObjects.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Items;
using Pavuro.Client.Physics;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>A vehicle with one seat, which can carry a weapon.</summary>
public abstract partial class QBSimpleOneSeatVehicle : QBVehicleBase
{
    protected QBSimpleOneSeatVehicle(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        CurrentItem = RuntimeDataVariables.New(LiveValue.CurrentItem, 0, writeThrough: true);
        IsFiring = RuntimeDataVariables.New(LiveValue.IsFiring, 0, writeThrough: false);
    }

    public QBRuntimeDataVariable CurrentItem { get; }

    public QBRuntimeDataVariable IsFiring { get; }

    /// <summary>
    /// The place turns with the vehicle. Without rotation, one at (5, 3, 0) explodes around (5, 2,
    /// 1).
    /// </summary>
    protected override (float Damage, float Radius, float Shockwave, Vector3 Place) Blast => (40, 10, 2000, new(0, -1, 1));

    /// <summary>The solid body, an upright ellipsoid.</summary>
    protected abstract (float Radius, float Height, Vector3 Center) Size { get; }

    /// <summary>The bounds of all visible parts.</summary>
    protected virtual Bounds Extent => new(Size.Center, new(2 * Size.Radius, Size.Height, 2 * Size.Radius));

    public override void Initialize()
    {
        base.Initialize();
        // A spawner's template gets this too, although the base method returns early for it.
        SceneObject.Add(new VehiclePickupOwner())
            .Init(CurrentItem, IsFiring, ((VehicleBaseObject)Component!).PickupMount.OrNull() ?? SceneObject);
    }

    /// <summary>
    /// Outside of the box visualization, it is a cube from -1 to 1 on each axis, whatever the Size.
    /// </summary>
    public override Bounds GetLocalBounds(BoundsContext boundsContext) =>
        boundsContext == BoundsContext.BoxVisualization ? Extent : new(Vector3.Zero, new(2));

    protected abstract SimpleVehicleMotorBase NewMotor();

    protected override LocalObjectsBase CreateLocalObjects(VehicleSeatBase seat, QBAvatarLocal vehicleUser)
    {
        var body = SceneObject.Add(new SmoothCharacterController());
        body.Init(SceneObject, null, this);
        var (radius, height, center) = Size;
        body.Controller.Init(radius, height, center);
        body.Controller.IgnoreWoIds = WorldIDsRecursive();
        var motor = SceneObject.Add(NewMotor());
        motor.VehicleCamera = (IVehicleCamera?)seat.Camera;
        // The motor still lacks its Init. The constructor of the local objects calls it, after
        // making the interactable that it needs.
        return NewLocalObjects(body, motor);
    }

    protected virtual LocalObjectsSimpleVehicle NewLocalObjects(SmoothCharacterController body, SimpleVehicleMotorBase motor) =>
        new(this, body, motor);
}
