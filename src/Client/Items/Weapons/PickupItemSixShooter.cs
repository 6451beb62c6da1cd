namespace Pavuro.Client.Items;

/// <summary>A revolver with strong recoil, whose bullets also push targets away from the shooter.</summary>
public sealed class PickupItemSixShooter : BulletGun
{
    public override AvatarItemType Type => AvatarItemType.SixShooter;

    protected override bool PushesFromShooter => true;
}
