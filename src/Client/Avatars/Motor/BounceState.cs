using Pavuro.Client.Physics;

namespace Pavuro.Client.Avatars;

/// <summary>Makes a body bounce off elastic materials, in the step after the contact.</summary>
public class BounceState(QBInteractableBase interactable)
{
    const float MaxHeight = 10;

    /// <summary>Softer impacts don't cause a bounce.</summary>
    const float BounceMinVal = 1;

    /// <summary>Slower bounces fade quickly.</summary>
    const float BounceStrengthThres = 10;

    readonly QBInteractableBase interactable = interactable;
    Vector3 bounceVelocity;

    /// <summary>Whether the last contact caused a bounce.</summary>
    public bool Bounced { get; private set; }

    public void HandleMoveHit(QBControllerColliderHit moveHit)
    {
        if (!moveHit.TestWithOutMoving)
            UpdateBounceState(moveHit);
    }

    /// <summary>Replaces the velocity with that of a pending bounce.</summary>
    public Vector3 ApplyBounceVelocity(Vector3 velocity)
    {
        var result = bounceVelocity == Vector3.Zero ? velocity : bounceVelocity;
        Bounced = false;
        bounceVelocity = Vector3.Zero;
        return result;
    }

    /// <summary>Bounciness of the body itself.</summary>
    protected virtual float OwnBounciness => 0;

    /// <param name="speed">Speed toward the ground in meters per second.</param>
    protected virtual bool IsHardEnough(float speed, float bounciness) => speed * 0.5f > BounceMinVal;

    void UpdateBounceState(in QBControllerColliderHit hit)
    {
        Bounced = false;
        float bounciness = interactable.HandleModifierEffect(AvatarModifierEffect.Bounciness,
            hit.Material.PhysicalProperties.Bouncyness) + OwnBounciness;
        float speed = hit.ImpactVelocity.Length();
        // Only include gravity up to the contact, not for the whole step. Otherwise bounces would become higher by themselves.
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
