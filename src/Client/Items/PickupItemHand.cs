namespace Pavuro.Client.Items;

/// <summary>What somebody holds who holds nothing.</summary>
public sealed class PickupItemHand : PickupItem
{
    public override AvatarItemType Type => AvatarItemType.Hand;

    public override bool IsAmmoDepleted => false;

    public override bool ActivateGunModeOnEquip => false;

    public override bool CanHolster => false;

    public override bool CanUnequip => false;

    public override bool CanFire => false;

    public override bool IsKept => true;
}
