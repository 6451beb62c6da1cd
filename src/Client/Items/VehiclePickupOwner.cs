using Pavuro.Client.Avatars;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Holds the weapon of a vehicle with one seat.</summary>
public sealed class VehiclePickupOwner : QBPickupOwner
{
    SceneObject mount = null!;

    /// <param name="mount">The object to which the weapon is attached.</param>
    public void Init(QBRuntimeDataVariable currentItem, QBRuntimeDataVariable isFiring, SceneObject mount)
    {
        this.mount = mount;
        Init(currentItem, isFiring);
    }

    /// <summary>Points where the driver looked last.</summary>
    protected override Vector3 WantedDirection => LastLineOfFireTime > 0 ? LookDirection : Transform.Forward;

    /// <summary>The driver can look aside without turning the vehicle.</summary>
    protected override void Point(PickupItem item)
    {
        item.Transform.Rotation = Rotations.Look(AimDirection with { Y = 0 });
        base.Point(item);
    }

    protected override void Equip(AvatarItemType type, int variantId) => Hold(type, variantId, mount, Vector3.Zero);

    /// <summary>Keeps a weapon that the driver has put away.</summary>
    protected override void Unequip()
    {
        if (CurrentItem.OrNull() is not { IsHolstered: true })
            base.Unequip();
    }
}

/// <summary>Equips weapons for the vehicle that the local player drives, and applies items that repair it.</summary>
public sealed class VehicleEquipable : QBEquipable
{
    QBInteractableBase interactableLocal = null!;
    QBRuntimeDataVariable currentItem = null!;

    public void Init(QBInteractableBase interactable, QBRuntimeDataVariable currentItem) =>
        (interactableLocal, this.currentItem) = (interactable, currentItem);

    public override bool CanEquip(AvatarItemType type) => ItemKinds.Of(type).Effect is null or { Heals: true };

    public override bool Equip(AvatarItemType type, DataDictionary? itemData = null, int variantID = 0, int pickup = 0)
    {
        if (!CanEquip(type))
            return false;
        if (ItemKinds.Of(type).Effect is { } effect)
            return Apply(effect, interactableLocal);
        TakeUp(currentItem, type, itemData, variantID, pickup);
        return true;
    }

    public override void Unequip() => currentItem.Value = new DataDictionary();

    public override void Holster() => Ask(currentItem, HeldItem.Holster);

    public override void Unholster() => Ask(currentItem, HeldItem.Unholster);
}

/// <summary>Forwards all calls to another object. Used by the jetpack, whose wearer holds the items.</summary>
public sealed class QBEquipableProxy : QBEquipable
{
    QBEquipable equipable = null!;

    public void Init(QBEquipable equipable) => this.equipable = equipable;

    public override bool CanEquip(AvatarItemType type) => equipable.CanEquip(type);

    public override bool Equip(AvatarItemType type, DataDictionary? itemData = null, int variantID = 0, int pickup = 0) =>
        equipable.Equip(type, itemData, variantID, pickup);

    public override void Unequip() => equipable.Unequip();
}
