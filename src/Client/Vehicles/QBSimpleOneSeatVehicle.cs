using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>A vehicle for one, who can also shoot with it.</summary>
public abstract class QBSimpleOneSeatVehicle : QBVehicleBase
{
    protected QBSimpleOneSeatVehicle(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        Health = RuntimeDataVariables.NewClampedFloat("health", 0.2f, writeThrough: false, 0, DefaultHealth);
        Shield = RuntimeDataVariables.NewClampedFloat("shield", 0.2f, writeThrough: false, 0, DefaultHealth);
        CurrentItem = RuntimeDataVariables.New("currentItem", 0, writeThrough: true);
        IsFiring = RuntimeDataVariables.New("isFiring", 0, writeThrough: false);
        Modifiers = RuntimeDataVariables.New("modifiers", 1, writeThrough: false);
    }

    public QBRuntimeDataVariableClampedFloat Health { get; }

    public QBRuntimeDataVariableClampedFloat Shield { get; }

    public QBRuntimeDataVariable CurrentItem { get; }

    public QBRuntimeDataVariable IsFiring { get; }

    public QBRuntimeDataVariable Modifiers { get; }
}

/// <summary>A ball to run in.</summary>
[Kind(WorldObjectType.HamsterWheel)]
public sealed class QBHamsterWheel : QBSimpleOneSeatVehicle
{
    const float MovementInterval = 2;

    public QBHamsterWheel(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        IsMovingForward = RuntimeDataVariables.New("isMovingForward", MovementInterval, writeThrough: false);
        IsMovingBackwards = RuntimeDataVariables.New("isMovingBackwards", MovementInterval, writeThrough: false);
        IsGrounded = RuntimeDataVariables.New("isGrounded", MovementInterval, writeThrough: false);
    }

    public QBRuntimeDataVariable IsMovingForward { get; }

    public QBRuntimeDataVariable IsMovingBackwards { get; }

    public QBRuntimeDataVariable IsGrounded { get; }
}

/// <summary>Floats over ground and water.</summary>
[Kind(WorldObjectType.HoverCraft)]
public sealed class QBHoverCraft(WorldObjectTable data, WorldObjectMap worldObjects) : QBSimpleOneSeatVehicle(data, worldObjects);
