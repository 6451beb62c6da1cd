/*
 * Fires a ray from the owner's eyes in OnFire, draws it to the hit point or to full range, and
 * lets subclasses narrow down through Affects which targets take the hit.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>A gun whose ray hits immediately.</summary>
public abstract class RayGun : PickupItemWithDelay
{
    // The template can change these.

    public Color HitColor { get; set; } = new(0.2f, 0.3f, 0.9f);

    public Color MissColor { get; set; } = new(0.9f, 0.3f, 0.2f);

    protected override void OnFire()
    {
        ShowShot();
        UseAmmo();
        var line = new Ray(Owner.LookOrigin, Owner.LookDirection);
        bool isHit = Shots.Find(line, Weapon.Range, Owner.IgnoreWOIDs, out var hit);
        RailRay.Show(Ammunition, Muzzle, isHit ? hit.Point : line.At(Weapon.Range), isHit ? HitColor : MissColor);
        // A hit without a target, or on one that Affects rejects, has drawn the ray in HitColor
        // but shows no impact.
        if (!isHit || Shots.FindTarget(hit.WoId) is not { } target || !Affects(target))
            return;
        Shots.ShowImpact(hit, line, Owner.WorldObjectParent!.OwnerActorNr, Weapon.Damage);
        if (Owner.IsLocal)
            Shots.Strike(target, new(Weapon.Hit));
    }

    protected virtual bool Affects(QBWorldObjectClient target) => true;
}
