using Pavuro.Client.Avatar;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>A gun whose bullets fly where its owner looks, chip the ground and hurt and push whom they hit.</summary>
/// <param name="bullet">What its bullets look like.</param>
/// <param name="sparks">What is seen where they hit the ground.</param>
public abstract class BulletGun(PoolEnums bullet, PoolEnums sparks) : PickupItemWithDelay
{
    // The template may change these.

    /// <summary>Units a second.</summary>
    public float BulletSpeed { get; set; } = 80;

    /// <summary>How hard a shot pushes its owner back.</summary>
    public float RecoilImpulse { get; set; }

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

    protected void FireBullet(Vector3 muzzle, Vector3 direction)
    {
        // The bullet may outlive gun and owner.
        var (shooter, isLocal, from) = (Owner.WorldObjectParent!.OwnerActorNr, Owner.IsLocal, Owner.Transform.Position);
        var weapon = Weapon;
        Bullet.Fire(bullet, muzzle, new(Owner.LookOrigin, direction), Owner.GetAbsolutProjectileSpeed(BulletSpeed), weapon.Range, Owner.IgnoreWOIDs, OnHit);

        void OnHit(VoxelHit voxelHit, Ray lineOfFire)
        {
            Shots.ShowImpact(voxelHit, lineOfFire, shooter, weapon.Damage, sparks);
            if (!isLocal)
                return;
            Shots.Chip(voxelHit, weapon.Damage);
            var push = PushesFromShooter ? Vectors.Normalize(voxelHit.Point - from) : lineOfFire.Direction;
            Shots.Strike(Shots.FindTarget(voxelHit.WoId), new(weapon.Hit, push * weapon.Impulse));
        }
    }
}
