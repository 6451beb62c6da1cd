using Pavuro.Client.GameModes;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>
/// The base of all objects that move by the game's own physics: avatars, vehicles and NPCs. Provides the ground state, collects impulses
/// between fixed steps, and contains the parts from which a motor computes its velocity.
/// </summary>
public abstract partial class QBRigidBody : QBComponent
{
    /// <summary>Duration of a step in seconds for which all rates are specified.</summary>
    protected const float TunedStep = 0.02f;

    readonly List<Vector3> impulseVectors = [];

    public QBGroundState GroundState { get; } = new();

    /// <summary>Reduces the effect of impulses.</summary>
    public float Weight { get; set; } = 1;

    /// <summary>Factor for gravity.</summary>
    public float Density { get; set; } = 1;

    public bool IsPlayerControlled { get; set; } = true;

    public abstract bool Grounded { get; }

    /// <summary>In meters per second.</summary>
    public abstract Vector3 Velocity { get; }

    public abstract bool IsMovementLocked { get; set; }

    /// <summary>Resets the movement after the object was moved somewhere else.</summary>
    public virtual void Reset()
    {
        impulseVectors.Clear();
        GroundState.Forget();
    }

    /// <summary>Makes the next step cause no impact damage.</summary>
    public abstract void SuspendImpactDamage();

    /// <summary>
    /// Adds an impulse for the next fixed step. Has no effect while the motor is disabled or locked. Otherwise all pushes of that time would
    /// act at once.
    /// </summary>
    /// <param name="suspendImpactDamage">Whether the impulse itself must not cause damage.</param>
    public virtual void AddImpulse(Vector3 impulse, bool suspendImpactDamage)
    {
        if (!Enabled || IsMovementLocked)
            return;
        impulseVectors.Add(impulse);
        if (suspendImpactDamage)
            SuspendImpactDamage();
    }

    /// <summary>Adds an impulse by a player's weapon. Team mates can't push each other, but players can push themselves.</summary>
    public void AddImpulse(QBPlayer? shooter, Vector3 impulse, bool suspendImpactDamage)
    {
        if (shooter is null || QBGameControllerBase.LocalPlayerOrNull is not { } local || shooter.ActorNr == local.ActorNr
            || !local.IsOnSameTeam(shooter))
            AddImpulse(impulse, suspendImpactDamage);
    }

    /// <summary>Returns the sum of all impulses since the last step and clears them.</summary>
    public Vector3 TakeImpulses()
    {
        var sum = Vector3.Zero;
        foreach (var impulse in impulseVectors)
            sum += impulse;
        impulseVectors.Clear();
        return sum;
    }

    /// <summary>Adds the impulses since the last step.</summary>
    protected Vector3 GetImpulse(Vector3 velocity, QBInteractableBase interactable) =>
        impulseVectors.Count == 0 ? velocity
            : velocity + TakeImpulses() * (MovementSpeeds.OfPush / interactable.HandleModifierEffect(AvatarModifierEffect.Weight, Weight));

    protected static Vector3 VelocityDamping(Vector3 velocity, QBInteractableBase interactable)
    {
        float kept = interactable.HandleModifierEffect(AvatarModifierEffect.VelocityDamping, 1);
        return velocity - (velocity - kept * velocity) * (Time.FixedDelta / TunedStep);
    }

    /// <summary>Rotates a horizontal velocity along the ground and keeps its speed.</summary>
    protected static Vector3 AdjustGroundVelocityToNormal(Vector3 levelVelocity, Vector3 groundNormal) =>
        Vectors.Normalize(Vector3.Cross(Vector3.Cross(Vector3.UnitY, levelVelocity), groundNormal)) * levelVelocity.Length();

    /// <param name="previous">Velocity of the last step, from which the fall continues.</param>
    protected Vector3 ApplyGravity(Vector3 velocity, Vector3 previous, QBInteractableBase interactable) => velocity with
    {
        Y = previous.Y - QBPhysics.Gravity * interactable.HandleModifierEffect(AvatarModifierEffect.Density, Density) * Time.Delta,
    };
}
