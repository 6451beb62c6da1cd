namespace Pavuro.Client.Items;

/// <summary>Fires five pellets at once: one where its owner looks, the others around it.</summary>
public sealed class PickupItemShotgun : BulletGun
{
    static readonly Vector2[] pellets = [new(-1, -1), new(-1, 1), Vector2.Zero, new(1, -1), new(1, 1)];

    /// <summary>Sideways offset of the outer pellets per unit of distance.</summary>
    public float Spread { get; set; } = 0.1f;

    public override AvatarItemType Type => AvatarItemType.Shotgun;

    protected override void Shoot()
    {
        var (muzzle, ahead) = (Muzzle, Owner.LookDirection);
        var view = Rotations.Look(ahead);
        foreach (var pellet in pellets)
            FireBullet(muzzle, Vector3.Normalize(ahead + Vector3.Transform(new(pellet * Spread, 0), view)));
    }
}
