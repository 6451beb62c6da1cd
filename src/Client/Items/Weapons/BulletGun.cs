using Pavuro.Client.Avatar;
using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>A gun whose bullets fly where its owner looks, chip the ground and hurt and push whom they hit.</summary>
/// <param name="hit">What its bullets do.</param>
/// <param name="bullet">What they look like.</param>
/// <param name="sparks">What is seen where they hit the ground.</param>
public abstract class BulletGun(InteractionPackageType hit, PoolEnums bullet, PoolEnums sparks) : PickupItemWithDelay
{
    // The template may change these.

    /// <summary>Units a second.</summary>
    public float BulletSpeed { get; set; } = 80;

    public float BulletRange { get; set; } = 50;

    /// <summary>How hard a hit pushes.</summary>
    public float HitImpulse { get; set; } = 300;

    /// <summary>How hard a shot pushes its owner back.</summary>
    public float RecoilImpulse { get; set; }

    /// <summary>Hits push away from the shooter, not along the bullet's way.</summary>
    protected virtual bool PushesFromShooter => false;

    protected override void OnFire()
    {
        ShowShot(hit.ToString());
        Shoot();
        UseAmmo();
        if (RecoilImpulse > 0)
            Owner.Object.Get<QBRigidBody>()?.AddImpulse(Owner.LookDirection * -RecoilImpulse, suspendImpactDamage: false);
    }

    protected virtual void Shoot() => FireBullet(MuzzlePoint!.Position, Owner.LookDirection);

    protected void FireBullet(Vector3 muzzle, Vector3 direction)
    {
        // The bullet may outlive gun and owner.
        var (shooter, isLocal, from) = (Owner.WorldObjectParent!.OwnerActorNr, Owner.IsLocal, Owner.Transform.Position);
        float damage = InteractionData.GetSharedData(hit).Damage;
        Bullet.Fire(bullet, muzzle, new(Owner.LookOrigin, direction), Owner.GetAbsolutProjectileSpeed(BulletSpeed), BulletRange, Owner.IgnoreWOIDs, OnHit);

        void OnHit(VoxelHit voxelHit, Ray lineOfFire)
        {
            Shots.ShowImpact(voxelHit, lineOfFire, shooter, damage, sparks);
            if (!isLocal)
                return;
            Shots.Chip(voxelHit, damage);
            var push = PushesFromShooter ? Vectors.Normalize(voxelHit.Point - from) : lineOfFire.Direction;
            Shots.Strike(Shots.FindTarget(voxelHit.WoId), new(hit, push * HitImpulse));
        }
    }
}
