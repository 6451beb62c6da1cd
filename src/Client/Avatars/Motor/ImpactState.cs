using Pavuro.Client.Physics;

namespace Pavuro.Client.Avatars;

/// <summary>
/// Computes the effects of sudden stops: damage to the body above 55 meters per second, and damage to the ground, which can start much
/// earlier.
/// </summary>
public sealed class ImpactState
{
    /// <summary>Maximum change of velocity in meters per second that causes no damage.</summary>
    const float MaxAccBeforeDamageDealt = 55;

    const float ImpactDamageMultiplier = 4, VelChangeToDamageConstant = 1.5f;
    const int SuspendImpactDamageFrames = 1;

    readonly (float Threshold, RuntimeEventType Type)[] explosions;
    readonly Action<ExplosionEvent> sendRuntimeEvent;

    Vector3 previousChange;

    /// <summary>Contacts of this and the previous step: their number, total softness, and the hardest one.</summary>
    (int Count, float Softness, QBControllerColliderHit Hardest) touches, previousTouches;

    int suspendImpactDamageCounter = SuspendImpactDamageFrames;
    QBInteractableBase? interactable;

    /// <param name="explosionTypes">Craters of different sizes. Each is used for impacts that cause at least the damage of its
    /// center.</param>
    /// <param name="sendRuntimeEvent">Damages the terrain, here and on other clients.</param>
    public ImpactState(Action<ExplosionEvent> sendRuntimeEvent, params RuntimeEventType[] explosionTypes)
    {
        this.sendRuntimeEvent = sendRuntimeEvent;
        explosions = [.. explosionTypes.Select(type => (ExplosionEvent.GetExplosionValuesStruct(type).CenterDamage, type)).Order()];
    }

    /// <summary>Damage of the last step.</summary>
    public float ImpactDamage { get; private set; }

    /// <summary>Ignores the next step, in which the game itself changes the velocity.</summary>
    public void SuspendImpactDamage()
    {
        suspendImpactDamageCounter = SuspendImpactDamageFrames;
        Reset();
    }

    /// <summary>Discards the previous contacts.</summary>
    public void Reset()
    {
        previousChange = Vector3.Zero;
        previousTouches = default;
    }

    public void HandleMoveHit(QBControllerColliderHit moveHit)
    {
        if (moveHit.TestWithOutMoving)
            return;
        float softness = moveHit.Material.PhysicalProperties.Softness;
        softness = interactable.OrNull()?.HandleModifierEffect(AvatarModifierEffect.Softness, softness) ?? softness;
        bool isHardest = touches.Count == 0 || moveHit.ImpactVelocity.LengthSquared() > touches.Hardest.ImpactVelocity.LengthSquared();
        touches = (touches.Count + 1, touches.Softness + softness, isHardest ? moveHit : touches.Hardest);
    }

    /// <summary>Computes the damage of the last move; 0 for none. A stop is spread over the step of the contact and the next one.</summary>
    public float UpdateImpactState(Vector3 velocity, Vector3 previousVelocity, QBInteractableBase interactable)
    {
        this.interactable = interactable;
        var change = velocity - previousVelocity;
        var now = touches;
        touches = default;
        ImpactDamage = 0;
        if (suspendImpactDamageCounter > 0)
        {
            suspendImpactDamageCounter--;
            return 0;
        }
        if (previousTouches.Count > 0)
        {
            float total = (previousChange + change).Length();
            // After a landing, the body may rest without a new contact. Then the landing itself provides the position.
            BreakGround(total, now.Count > 0 ? now.Hardest : previousTouches.Hardest);
            float felt = total * (previousTouches.Softness / previousTouches.Count);
            if (felt > MaxAccBeforeDamageDealt)
                ImpactDamage = felt * ImpactDamageMultiplier;
            previousChange = Vector3.Zero;
        }
        else
        {
            previousChange = change;
        }
        previousTouches = now;
        return ImpactDamage;
    }

    void BreakGround(float velocityChange, in QBControllerColliderHit touch)
    {
        RuntimeEventType? strongest = null;
        foreach (var (threshold, type) in explosions)
            if (velocityChange * VelChangeToDamageConstant >= threshold)
                strongest = type;
        if (strongest is { } explosion)
            sendRuntimeEvent(new ExplosionEvent(explosion, touch.Hit.Point, touch.Hit.Normal));
    }
}
