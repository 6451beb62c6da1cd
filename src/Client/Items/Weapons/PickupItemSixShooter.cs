namespace Pavuro.Client.Items;

/// <summary>A revolver. It kicks, and so do its bullets.</summary>
public sealed class PickupItemSixShooter : BulletGun
{
    public override AvatarItemType Type => AvatarItemType.SixShooter;

    protected override bool PushesFromShooter => true;
}
