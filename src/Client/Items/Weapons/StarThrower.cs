namespace Pavuro.Client.Items;

/// <summary>Throws stars.</summary>
public abstract class StarThrower : PickupItemWithDelay
{
    public float StarSpeed { get; set; } = 80;

    protected void ThrowStar()
    {
        ShowShot();
        UseAmmo();
        var (shooter, isLocal, weapon) = (Owner.WorldObjectParent!.OwnerActorNr, Owner.IsLocal, Weapon);
        BulletThrowingStar.Throw(Ammunition, Muzzle, new(Owner.LookOrigin, Owner.LookDirection), Owner.GetAbsolutProjectileSpeed(StarSpeed),
            Owner.IgnoreWOIDs, (hit, line) =>
        {
            Shots.ShowImpact(hit, line, shooter, weapon.Damage);
            if (isLocal)
                Shots.Strike(Shots.FindTarget(hit.WoId), new(weapon.Hit));
        });
    }
}

/// <summary>Throws one star at a time.</summary>
public sealed class PickupItemThrowingStar : StarThrower
{
    public override AvatarItemType Type => AvatarItemType.ThrowingStar;

    protected override void OnFire() => ThrowStar();
}

/// <summary>Throws several stars in quick succession, and then pauses.</summary>
public sealed class PickupItemMultiThrowingStar : StarThrower
{
    int left;
    float throwTime = float.NegativeInfinity;

    // The template can change these.

    public int StarsInVolley { get; set; } = 5;

    /// <summary>Seconds from the last star to the next volley.</summary>
    public float Pause { get; set; } = 1;

    public override AvatarItemType Type => AvatarItemType.MultiThrowingStar;

    public override Color CrossHairColor => left > 0 ? JustFired : base.CrossHairColor;

    /// <summary>Readiness for the next star, or for the next volley.</summary>
    protected override float Readiness => left > 0 ? base.Readiness : (Time.Now - throwTime) / Pause;

    public override void TriggerEnd()
    {
        if (LetGo() && left == 0 && Readiness >= MinReadiness)
            (left, IsFiring) = (StarsInVolley, true);
    }

    protected override void OnFire()
    {
        ThrowStar();
        throwTime = Time.Now;
        left--;
        IsFiring = left > 0;
    }
}
