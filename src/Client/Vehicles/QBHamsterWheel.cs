/*
 * Defines a one-seat ball vehicle by its body size, its HamsterWheelMotor and three runtime
 * variables about its motion. In each fixed step, the nested local objects compare the motor's
 * input and ground contact with those variables and write only the differences, then let the base
 * class run its step. Leaving clears both direction flags.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>A ball that avatars run in.</summary>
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

    protected override (float Radius, float Height, Vector3 Center) Size => (1.5f, 3, new(0, 0.5f, 0));

    protected override SimpleVehicleMotorBase NewMotor() => new HamsterWheelMotor();

    protected override LocalObjectsSimpleVehicle NewLocalObjects(SmoothCharacterController body, SimpleVehicleMotorBase motor) =>
        new LocalObjectsHamsterWheel(this, body, motor);

    /// <summary>Also sends how the ball moves.</summary>
    sealed class LocalObjectsHamsterWheel(QBHamsterWheel wheel, SmoothCharacterController body, SimpleVehicleMotorBase motor)
        : LocalObjectsSimpleVehicle(wheel, body, motor)
    {
        public override IInputToPlayerMovement? FixedUpdate(IInputToPlayerMovement? movementMap)
        {
            // The motor is read before base.FixedUpdate runs, so these are the input and ground
            // contact it holds on entry to the step. With Z at 0, both direction flags are false.
            SetIfChanged(wheel.IsMovingForward, Motor.DirectInputMoveMap.Z > 0);
            SetIfChanged(wheel.IsMovingBackwards, Motor.DirectInputMoveMap.Z < 0);
            SetIfChanged(wheel.IsGrounded, Motor.Grounded);
            return base.FixedUpdate(movementMap);
        }

        public override void Leave()
        {
            base.Leave();
            // Assigned without the comparison. IsGrounded keeps its last value.
            wheel.IsMovingForward.Value = wheel.IsMovingBackwards.Value = false;
        }

        static void SetIfChanged(QBRuntimeDataVariable variable, bool value)
        {
            // The variable must already hold a bool, as the cast fails on null. Steady rolling
            // causes no writes.
            if ((bool)variable.Value! != value)
                variable.Value = value;
        }
    }
}
