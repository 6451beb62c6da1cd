/*
 * Each swing sweeps for targets first, since the result decides which shot is shown. A separate
 * ray then looks for ground, and every struck target gets its impact and sound. Breaking the
 * ground, striking targets and pushing the owner back happen only for a local owner. Update shows
 * the trail for SwingTime after OnFire sets swungAt.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Hits everybody right in front of its owner, and pushes both back.</summary>
public sealed class PickupItemSword : PickupItemWithDelay
{
    const float BladeRadius = 3, Reach = 1;

    // Set by the template.

    public float RecoilImpulse { get; set; } = 200;

    /// <summary>The trail of the blade.</summary>
    public required TrailRenderer Trail { get; set; }

    /// <summary>Played when the sword hits a target.</summary>
    public required AudioSource HitSound { get; set; }

    /// <summary>Seconds during which the trail is visible.</summary>
    public float SwingTime { get; set; } = 0.25f;

    float swungAt = float.NegativeInfinity;

    public override AvatarItemType Type => AvatarItemType.Sword;

    public override bool ActivateGunModeOnEquip => false;

    public override bool IsForNear => true;

    protected override void Update()
    {
        base.Update();
        Trail.Emits = Time.Now < swungAt + SwingTime;
    }

    protected override void OnFire()
    {
        var ahead = Owner.LookDirection;
        // The line starts 3 behind the sword, so the front of the sphere begins at the sword and
        // ends 4 ahead, as far as the ground ray below reaches.
        var line = new Ray(Transform.Position - ahead * BladeRadius, ahead);
        var struck = Shots.Sweep(Owner, line, BladeRadius, BladeRadius + Reach, Shots.Bodies | Shots.Things);
        ShowShot(struck.Count > 0 ? "Hit" : "Swing");
        Owner.Strike(struck.Count > 0);
        swungAt = Time.Now;
        if (Shots.Find(new(Transform.Position, ahead), BladeRadius + Reach, Owner.IgnoreWOIDs, out var ground)
            && Shots.FindTarget(ground.WoId) is null)
        {
            Shots.ShowImpact(ground, line, -1, 0);
            if (Owner.IsLocal)
                QBGameControllerBase.Game.World.RuntimeEventManager?.SendRuntimeEvent(
                    new ExplosionEvent(Weapon.Breaks, ground.Point, ground.Normal));
        }
        // Only the heading counts, so a steep look still pushes almost level.
        var push = Vectors.Normalize(new(ahead.X, 0.02f, ahead.Z));
        foreach (var (target, hit) in struck)
        {
            Shots.ShowImpact(hit, line, Owner.WorldObjectParent!.OwnerActorNr, Weapon.Damage);
            PlayAtMuzzle("Sword hit", HitSound);
            if (!Owner.IsLocal)
                continue;
            Shots.Strike(target, new(Weapon.Hit, push * Weapon.Impulse));
            // Runs once per target: striking three pushes the owner back with 600 in total at the
            // default RecoilImpulse.
            Owner.Object.Get<QBRigidBody>()?.AddImpulse(push * -RecoilImpulse, suspendImpactDamage: false);
        }
    }
}
