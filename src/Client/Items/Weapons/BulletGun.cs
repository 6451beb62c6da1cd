using Pavuro.Client.Avatar;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>A gun whose bullets fly where its owner looks, chip the ground and hurt and push whom they hit.</summary>
public abstract class BulletGun : BulletWeapon
{
    // The template may change these.

    /// <summary>Units a second.</summary>
    public float BulletSpeed { get; set; } = 80;

    /// <summary>How hard a shot pushes its owner back.</summary>
    public float RecoilImpulse { get; set; }

    /// <summary>What is seen where they hit the ground.</summary>
    public PoolEnums Sparks { get; set; } = PoolEnums.NormalBulletSparks;

    public override bool IsKept => true;

    /// <summary>Hits push away from the shooter, not along the bullet's way.</summary>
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
