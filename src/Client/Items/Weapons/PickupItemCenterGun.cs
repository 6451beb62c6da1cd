namespace Pavuro.Client.Items;

/// <summary>Fires as long as the button is held.</summary>
public sealed class PickupItemCenterGun : BulletGun
{
    public override AvatarItemType Type => AvatarItemType.CenterGun;

    public override void TriggerBegin(int instigator) => IsFiring = true;

    public override void TriggerEnd() => IsFiring = false;
}
