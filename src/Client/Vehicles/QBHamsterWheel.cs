using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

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
