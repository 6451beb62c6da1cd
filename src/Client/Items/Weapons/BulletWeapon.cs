using Pavuro.Cubes;

namespace Pavuro.Client.Items;

/// <summary>An item that fires bullets. It is notified of their hits even when it is no longer held.</summary>
public abstract class BulletWeapon : PickupItemWithDelay, IShooter
{
    public abstract void OnHit(Bullet bullet, VoxelHit hit);

    public virtual void OnOutOfRange(Bullet bullet)
    {
    }

    /// <summary>Fires a bullet. It starts visibly at the muzzle and hits what its owner aims at.</summary>
    protected Bullet Fire(Vector3 muzzle, Vector3 direction, float speed, float range)
    {
        var bullet = Bullet.Fire(Ammunition, muzzle, new(Owner.LookOrigin, direction), Owner.GetAbsolutProjectileSpeed(speed), range,
            Owner.IgnoreWOIDs, this);
        (bullet.Actor, bullet.IsLocal, bullet.ActorPosition) =
            (Owner.WorldObjectParent!.OwnerActorNr, Owner.IsLocal, Owner.Transform.Position);
        return bullet;
    }
}
