namespace Pavuro.Client.Cameras;

/// <summary>Lets the weapon in view swing with the player's steps.</summary>
[Setting]
public sealed class FirstPersonWeaponBob
{
    Transform? weapon;
    Vector3 weaponPosition;
    Quaternion weaponRotation;

    public float BobFrequency { get; set; } = 1;

    // Both over seconds, again and again.

    public Curve Bob { get; set; } = Curve.Constant(0);

    public Curve Rotation { get; set; } = Curve.Constant(0);

    public Vector3 BobAxis { get; set; } = Vector3.UnitY;

    public Vector3 RotationAxis { get; set; } = Vector3.UnitY;

    /// <summary>Metres.</summary>
    public float BobMultiplier { get; set; }

    /// <summary>Degrees.</summary>
    public float RotationMultiplier { get; set; }

    /// <summary>It swings about the place where it is now.</summary>
    public void Initialize(Transform weapon) =>
        (this.weapon, weaponPosition, weaponRotation) = (weapon, weapon.LocalPosition, weapon.LocalRotation);

    public void Update()
    {
        if (weapon is null || weapon.Object == null)
            return;
        float movement = (MathF.Abs(QBInputWrapper.GetAxis("Vertical")) + MathF.Abs(QBInputWrapper.GetAxis("Horizontal"))) * 0.5f;
        float time = Time.Now * BobFrequency * 0.5f;
        weapon.LocalPosition = weaponPosition + Vectors.Normalize(BobAxis) * (movement * Bob.Evaluate(time) * BobMultiplier);
        weapon.LocalRotation = weaponRotation * Rotations.AngleAxis(movement * Rotation.Evaluate(time) * RotationMultiplier, RotationAxis);
    }
}
