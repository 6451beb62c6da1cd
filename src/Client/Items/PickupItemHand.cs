namespace Pavuro.Client.Items;

/// <summary>The bare hand, used when the avatar holds nothing.</summary>
public sealed class PickupItemHand : PickupItem
{
    const float Reach = 2, Damage = 20;

    public override AvatarItemType Type => AvatarItemType.Hand;

    public override bool IsAmmoDepleted => false;

    public override bool ActivateGunModeOnEquip => false;

    public override bool CanHolster => false;

    public override bool CanUnequip => false;

    public override bool CanFire => false;

    public override bool IsKept => true;

    /// <summary>Digs in the ground right in front of the hand. Called by arm animations.</summary>
    public void DoRemoveCubes()
    {
        var ahead = Owner.LookDirection;
        if (Owner.IsLocal && Shots.Find(new((MuzzlePoint ?? Transform).Position - ahead, ahead), Reach, Owner.IgnoreWOIDs,
            out var hit, Shots.Things))
            Shots.Chip(hit, Damage);
    }
}
