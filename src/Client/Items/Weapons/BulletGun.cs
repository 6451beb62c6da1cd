using Pavuro.Client.Avatars;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>A gun whose bullets fly where its owner looks. They damage the ground, and damage and push targets.</summary>
public abstract class BulletGun : BulletWeapon
{
    // The template can change these.

    /// <summary>In units per second.</summary>
    public float BulletSpeed { get; set; } = 80;

    /// <summary>Impulse that pushes the owner back with each shot.</summary>
    public float RecoilImpulse { get; set; }

    /// <summary>The effect shown where bullets hit the ground.</summary>
    public PoolEnums Sparks { get; set; } = PoolEnums.NormalBulletSparks;

    public override bool IsKept => true;

    /// <summary>Whether hits push targets away from the shooter instead of along the bullet's path.</summary>
    protected virtual bool PushesFromShooter => false;

    protected override void OnFire()
    {
        ShowShot();
        Shoot();
        UseAmmo();
        if (RecoilImpulse > 0)
            Owner.Object.Get<QBRigidBody>()?.AddImpulse(Owner.LookDirection * -RecoilImpulse, suspendImpactDamage: false);
    }

    protected virtual void Shoot() => FireBullet(Muzzle, Owner.LookDirection);

    protected void FireBullet(Vector3 muzzle, Vector3 direction) => Fire(muzzle, direction, BulletSpeed, Weapon.Range);

    public override void OnHit(Bullet bullet, VoxelHit hit)
    {
        Shots.ShowImpact(hit, bullet.LineOfFire, bullet.Actor, Weapon.Damage, Sparks);
        if (!bullet.IsLocal)
            return;
        Shots.Chip(hit, Weapon.Damage);
        var push = PushesFromShooter ? Vectors.Normalize(hit.Point - bullet.ActorPosition) : bullet.LineOfFire.Direction;
        Shots.Strike(Shots.FindTarget(hit.WoId), new(Weapon.Hit, push * Weapon.Impulse));
    }
}
