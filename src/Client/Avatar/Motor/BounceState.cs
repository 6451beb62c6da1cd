using Pavuro.Client.Physics;

namespace Pavuro.Client.Avatar;

/// <summary>Throws a body back from springy materials, in the step after the touch.</summary>
public class BounceState(QBInteractableBase interactable)
{
    const float MaxHeight = 10;

    /// <summary>Softer touches don't bounce.</summary>
    const float BounceMinVal = 1;

    /// <summary>Slower bounces die away quickly.</summary>
    const float BounceStrengthThres = 10;

    readonly QBInteractableBase interactable = interactable;
    Vector3 bounceVelocity;

    /// <summary>The last touch was a bounce.</summary>
    public bool Bounced { get; private set; }

    public void HandleMoveHit(QBControllerColliderHit moveHit)
    {
        if (!moveHit.TestWithOutMoving)
            UpdateBounceState(moveHit);
    }

    /// <summary>The bounce that waits takes the place of the velocity.</summary>
    public Vector3 ApplyBounceVelocity(Vector3 velocity)
    {
        var result = bounceVelocity == Vector3.Zero ? velocity : bounceVelocity;
        Bounced = false;
        bounceVelocity = Vector3.Zero;
        return result;
    }

    /// <summary>How springy the body itself is.</summary>
    protected virtual float OwnBounciness => 0;

    /// <param name="speed">Metres a second against the ground.</param>
    protected virtual bool IsHardEnough(float speed, float bounciness) => speed * 0.5f > BounceMinVal;

    void UpdateBounceState(in QBControllerColliderHit hit)
    {
        Bounced = false;
        float bounciness = interactable.HandleModifierEffect(AvatarModifierEffect.Bounciness,
            hit.Material.PhysicalProperties.Bouncyness) + OwnBounciness;
        float speed = hit.ImpactVelocity.Length();
        // Gravity counts up to the touch only, not for the whole step: bounces would grow by themselves.
        float left = MathF.Max(0, 1 - hit.Hit.Distance / (speed * Time.FixedDelta));
        speed = MathF.Sqrt(MathF.Max(0, speed * speed + 2 * QBPhysics.Gravity * hit.ImpactVelocity.Y * left * Time.FixedDelta));
        if (bounciness <= 0 || !IsHardEnough(Vector3.Dot(-hit.MoveDirection, hit.SlopeNormal) * speed, bounciness))
            return;
        Bounced = true;
        float height = Math.Clamp(bounciness * QBPhysics.CalculateJumpForceFromVerticalVelocity(speed), 0, bounciness * MaxHeight);
        float bounce = QBPhysics.CalculateJumpVerticalSpeed(height);
        if (bounce < BounceStrengthThres)
            bounce *= bounce / BounceStrengthThres;
        bounceVelocity = Vector3.Reflect(hit.MoveDirection, hit.SlopeNormal) * bounce;
    }
}
