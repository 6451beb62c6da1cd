using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>An item that fires bullets. It hears how they end, also when nobody holds it any more.</summary>
public abstract class BulletWeapon : PickupItemWithDelay, IShooter
{
    public abstract void OnHit(Bullet bullet, VoxelHit hit);

    public virtual void OnOutOfRange(Bullet bullet)
    {
    }

    /// <summary>Fires one from the muzzle to where its owner would see it go.</summary>
    protected Bullet Fire(Vector3 muzzle, Vector3 direction, float speed, float range)
    {
        var bullet = Bullet.Fire(Ammunition, muzzle, new(Owner.LookOrigin, direction), Owner.GetAbsolutProjectileSpeed(speed), range,
            Owner.IgnoreWOIDs, this);
        (bullet.Actor, bullet.IsLocal, bullet.ActorPosition) =
            (Owner.WorldObjectParent!.OwnerActorNr, Owner.IsLocal, Owner.Transform.Position);
        return bullet;
    }
}
