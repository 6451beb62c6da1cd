using Pavuro.Client.GameModes;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>
/// The base of everything that the game moves by its own rules: feet, wheels, wings. It knows the ground, collects pushes between two
/// fixed steps, and offers the steps from which a motor makes its velocity.
/// </summary>
public abstract partial class QBRigidBody : QBComponent
{
    /// <summary>Rates of change are given for a step of this length.</summary>
    protected const float TunedStep = 0.02f;

    readonly List<Vector3> impulseVectors = [];

    public QBGroundState GroundState { get; } = new();

    /// <summary>Makes pushes weaker.</summary>
    public float Weight { get; set; } = 1;

    /// <summary>How much gravity there is for it.</summary>
    public float Density { get; set; } = 1;

    public bool IsPlayerControlled { get; set; } = true;

    public abstract bool Grounded { get; }

    /// <summary>Metres a second.</summary>
    public abstract Vector3 Velocity { get; }

    public abstract bool IsMovementLocked { get; set; }

    /// <summary>Forgets how it moved: it was put somewhere else.</summary>
    public virtual void Reset() => impulseVectors.Clear();

    /// <summary>What happens in the next step is no crash.</summary>
    public abstract void SuspendImpactDamage();

    /// <summary>A push that counts in the next fixed step. One that is switched off can't be pushed.</summary>
    /// <param name="suspendImpactDamage">The push itself shall not hurt.</param>
    public void AddImpulse(Vector3 impulse, bool suspendImpactDamage)
    {
        if (!Enabled)
            return;
        impulseVectors.Add(impulse);
        if (suspendImpactDamage)
            SuspendImpactDamage();
    }

    /// <summary>A push by a player's weapon. Team mates don't push one another, but everybody may push himself.</summary>
    public void AddImpulse(QBPlayer? shooter, Vector3 impulse, bool suspendImpactDamage)
    {
        if (shooter is null || QBGameControllerBase.LocalPlayerOrNone is not { } local || shooter.ActorNr == local.ActorNr
            || !local.IsOnSameTeam(shooter))
            AddImpulse(impulse, suspendImpactDamage);
    }

    /// <summary>The sum of the pushes since the last step, which are forgotten.</summary>
    public Vector3 TakeImpulses()
    {
        var sum = Vector3.Zero;
        foreach (var impulse in impulseVectors)
            sum += impulse;
        impulseVectors.Clear();
        return sum;
    }

    /// <summary>Adds the pushes since the last step.</summary>
    protected Vector3 GetImpulse(Vector3 velocity, QBInteractableBase interactable) =>
        impulseVectors.Count == 0 ? velocity
            : velocity + TakeImpulses() * (Pace.OfPush / interactable.HandleModifierEffect(AvatarModifierEffect.Weight, Weight));

    protected static Vector3 VelocityDamping(Vector3 velocity, QBInteractableBase interactable)
    {
        float kept = interactable.HandleModifierEffect(AvatarModifierEffect.VelocityDamping, 1);
        return velocity - (velocity - kept * velocity) * (Time.FixedDelta / TunedStep);
    }

    /// <summary>A level velocity turned along the ground, just as fast.</summary>
    protected static Vector3 AdjustGroundVelocityToNormal(Vector3 levelVelocity, Vector3 groundNormal) =>
        Vectors.Normalize(Vector3.Cross(Vector3.Cross(Vector3.UnitY, levelVelocity), groundNormal)) * levelVelocity.Length();

    /// <param name="previous">What it did in the last step: falling goes on from there.</param>
    protected Vector3 ApplyGravity(Vector3 velocity, Vector3 previous, QBInteractableBase interactable) => velocity with
    {
        Y = previous.Y - QBPhysics.Gravity * interactable.HandleModifierEffect(AvatarModifierEffect.Density, Density) * Time.Delta,
    };
}
