using Pavuro.Client.Avatar;

namespace Pavuro.Client.Vehicles;

/// <summary>Flies where its bow points. It has no weight: it rises while its driver wants it to, and else comes down by itself.</summary>
public sealed class SaucerMotor : SimpleVehicleMotorBase
{
    /// <summary>Metres a second.</summary>
    const float FastestAhead = Pace.Soaring, FastestBack = 8, Rising = 10, Sinking = 3;

    /// <summary>Radians a second.</summary>
    const float AngularSpeed = 1.8f;

    /// <summary>The share of what it lacks to its speed that it gains in a second.</summary>
    const float Agility = 1.6f;

    protected override Vector3 GetVehicleVelocity(Vector3 velocity, Vector3 movableVelocity)
    {
        if (HandleInput)
            Steer(AngularSpeed * DirectInputMoveMap.X);
        float ahead = DirectInputMoveMap.Z * Interactable.HandleModifierEffect(AvatarModifierEffect.Speed,
            DirectInputMoveMap.Z > 0 ? FastestAhead : FastestBack);
        var wanted = Controller.Transform.Forward * ahead + new Vector3(0, HandleInput && Jump ? Rising : -Sinking, 0);
        velocity += (wanted - velocity) * (Agility * Time.FixedDelta);
        Float(ref velocity);
        velocity = ApplyBounceVelocity(velocity);
        velocity = GetImpulse(velocity, Interactable);
        return VelocityDamping(velocity, Interactable);
    }
}
