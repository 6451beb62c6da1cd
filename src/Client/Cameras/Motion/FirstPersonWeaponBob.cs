/*
 * Offsets a weapon's local pose from a stored rest pose, by an amount that grows with the movement
 * input. Initialize takes the rest pose from the transform, and each Update computes the new pose
 * from it and not from the previous frame, so the swing can't add up to a drift.
 */
namespace Pavuro.Client.Cameras;

/// <summary>Swings the weapon in first-person view as the player walks.</summary>
[Setting]
public sealed class FirstPersonWeaponBob
{
    Transform? weapon;
    Vector3 weaponPosition;
    Quaternion weaponRotation;

    public float BobFrequency { get; set; } = 1;

    // Both over seconds, repeating.

    public Curve Bob { get; set; } = Curve.Constant(0);

    public Curve Rotation { get; set; } = Curve.Constant(0);

    public Vector3 BobAxis { get; set; } = Vector3.UnitY;

    public Vector3 RotationAxis { get; set; } = Vector3.UnitY;

    /// <summary>In meters.</summary>
    public float BobMultiplier { get; set; }

    /// <summary>In degrees.</summary>
    public float RotationMultiplier { get; set; }

    /// <summary>The weapon swings around its current pose.</summary>
    public void Initialize(Transform weapon) =>
        (this.weapon, weaponPosition, weaponRotation) = (weapon, weapon.LocalPosition, weapon.LocalRotation);

    public void Update()
    {
        // Covers the time before Initialize, too.
        if (weapon is null || weapon.Object == null)
            return;
        // The mean of both axes: 0.5 for full input on one, 1 for both. At 0 the weapon is back in
        // its rest pose.
        float movement = (MathF.Abs(QBInputWrapper.GetAxis("Vertical")) + MathF.Abs(QBInputWrapper.GetAxis("Horizontal"))) * 0.5f;
        // At a frequency of 1, two seconds advance the curves by 1.
        float time = Time.Now * BobFrequency * 0.5f;
        weapon.LocalPosition = weaponPosition + Vectors.Normalize(BobAxis) * (movement * Bob.Evaluate(time) * BobMultiplier);
        weapon.LocalRotation = weaponRotation * Rotations.AngleAxis(movement * Rotation.Evaluate(time) * RotationMultiplier, RotationAxis);
    }
}
