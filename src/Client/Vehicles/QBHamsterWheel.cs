using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>A ball to run in.</summary>
[Kind(WorldObjectType.HamsterWheel)]
public sealed class QBHamsterWheel : QBSimpleOneSeatVehicle
{
    const float movementInterval = 2;

    public QBHamsterWheel(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        IsMovingForward = RuntimeDataVariables.New("isMovingForward", movementInterval, writeThrough: false);
        IsMovingBackwards = RuntimeDataVariables.New("isMovingBackwards", movementInterval, writeThrough: false);
        IsGrounded = RuntimeDataVariables.New("isGrounded", movementInterval, writeThrough: false);
    }

    public QBRuntimeDataVariable IsMovingForward { get; }

    public QBRuntimeDataVariable IsMovingBackwards { get; }

    public QBRuntimeDataVariable IsGrounded { get; }
}
