namespace Pavuro.Client.Items;

/// <summary>A revolver in each hand. They fire alternately.</summary>
public sealed class PickupItemDoubleSixShooter : BulletGun
{
    // Parts of the second revolver, set by the template.

    public Transform? MuzzlePoint2 { get; set; }

    public ParticleSystem? MuzzleFlash2 { get; set; }

    public AnimationPlayer? Recoil2 { get; set; }

    public override AvatarItemType Type => AvatarItemType.DoubleSixShooter;

    public override bool IsForBothHands => true;

    protected override bool PushesFromShooter => true;

    public override void OnEquip()
    {
        base.OnEquip();
        EndMovement(Recoil2);
    }

    protected override void OnFire()
    {
        base.OnFire();
        (MuzzlePoint, MuzzlePoint2) = (MuzzlePoint2, MuzzlePoint);
        (MuzzleFlash, MuzzleFlash2) = (MuzzleFlash2, MuzzleFlash);
        (Recoil, Recoil2) = (Recoil2, Recoil);
    }
}
