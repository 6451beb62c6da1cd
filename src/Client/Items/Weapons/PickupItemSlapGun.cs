/*
 * OnFire shows the slap for any owner, with a wave drawn to the first hit or to full range, but
 * only for a local owner does it go on to chip that hit and push the targets in a wider sweep.
 */
namespace Pavuro.Client.Items;

/// <summary>The enlarged hands of giants, which slap from a distance. They can't be dropped.</summary>
public sealed class PickupItemSlapGun : PickupItemWithDelay
{
    const float Radius = 2, WaveRadius = 1.2f;

    /// <summary>One of them is played at random. Set by the template.</summary>
    public AudioClip[] SlapSounds { get; set; } = [];

    public override AvatarItemType Type => AvatarItemType.SlapGun;

    public override bool ActivateGunModeOnEquip => false;

    public override bool CanHolster => false;

    public override bool CanUnequip => false;

    protected override void OnFire()
    {
        // Needs at least one clip if there is a FireSound; without one, the index isn't evaluated.
        FireSound.OrNull()?.Clip = SlapSounds[Random.Shared.Next(SlapSounds.Length)];
        ShowShot();
        var line = new Ray(Muzzle, Owner.LookDirection);
        bool isHit = Shots.Find(line, Weapon.Range, Owner.IgnoreWOIDs, out var end, Shots.Things);
        ImpulseRay.Show(Ammunition, line.Origin, isHit ? end.Point : line.At(Weapon.Range), WaveRadius, Color.White.WithAlpha(0.5f));
        if (!Owner.IsLocal)
            return;
        if (isHit)
            Shots.Chip(end, Weapon.Impulse);
        // The length stays Weapon.Impulse; with a level aim, about a fifth of it points up.
        var push = Vector3.Normalize(line.Direction + new Vector3(0, 0.2f, 0)) * Weapon.Impulse;
        foreach (var (target, hit) in Shots.Sweep(Owner, line, Radius, Weapon.Range, Shots.Bodies | Shots.Things))
        {
            Shots.Strike(target, new(Weapon.Hit, push));
            Shots.ShowImpact(hit, line, Owner.WorldObjectParent!.OwnerActorNr, Weapon.Damage);
        }
    }
}
