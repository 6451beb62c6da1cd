using Pavuro.Client.Physics;

namespace Pavuro.Client.Avatar;

/// <summary>
/// What a sudden stop does: to the body, which is hurt from 55 metres a second on, and to the ground, which may give way much earlier.
/// </summary>
public sealed class ImpactState
{
    /// <summary>Change of velocity, in metres a second, that a body bears without harm.</summary>
    const float MaxAccBeforeDamageDealt = 55;

    const float ImpactDamageMultiplier = 4, VelChangeToDamageConstant = 1.5f;
    const int SuspendImpactDamageFrames = 1;

    readonly (float Threshold, RuntimeEventType Type)[] explosions;
    readonly Action<ExplosionEvent> sendRuntimeEvent;

    Vector3 previousChange;

    /// <summary>Touches of this step: how many, how soft, and the hardest. Then those of the step before.</summary>
    (int Count, float Softness, QBControllerColliderHit Hardest) touches, previousTouches;

    int suspendImpactDamageCounter = SuspendImpactDamageFrames;
    QBInteractableBase? interactable;

    /// <param name="explosionTypes">Craters of several sizes, each for impacts that do as much damage as its centre.</param>
    /// <param name="sendRuntimeEvent">Breaks the terrain, here and for the others.</param>
    public ImpactState(Action<ExplosionEvent> sendRuntimeEvent, params RuntimeEventType[] explosionTypes)
    {
        this.sendRuntimeEvent = sendRuntimeEvent;
        explosions = [.. explosionTypes.Select(type => (ExplosionEvent.GetExplosionValuesStruct(type).CenterDamage, type)).Order()];
    }

    /// <summary>Of the last step.</summary>
    public float ImpactDamage { get; private set; }

    /// <summary>The game itself changes the velocity: the next step is no crash.</summary>
    public void SuspendImpactDamage()
    {
        suspendImpactDamageCounter = SuspendImpactDamageFrames;
        Reset();
    }

    /// <summary>Forgets what happened so far.</summary>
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
        softness = interactable.OrNone()?.HandleModifierEffect(AvatarModifierEffect.Softness, softness) ?? softness;
        bool isHardest = touches.Count == 0 || moveHit.ImpactVelocity.LengthSquared() > touches.Hardest.ImpactVelocity.LengthSquared();
        touches = (touches.Count + 1, touches.Softness + softness, isHardest ? moveHit : touches.Hardest);
    }

    /// <summary>The damage that the last move did, 0 for none. A stop takes the step of the touch and the one after it.</summary>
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
            // After a landing the body rests and touches nothing: then the landing itself tells where.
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
