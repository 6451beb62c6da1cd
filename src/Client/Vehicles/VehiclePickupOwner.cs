/*
 * Lets a vehicle carry a weapon and take in what its driver picks up. VehicleEquipable writes a
 * weapon's record into its currentItem variable, while VehiclePickupOwner holds an item at the
 * vehicle's mount and aims it for a while after firing. Neither calls the other: what they have in
 * common is a variable of that kind, handed to both Init methods, which must run first.
 * QBEquipableProxy passes Equip and Unequip on to the wearer's QBEquipable.
 */
using Pavuro.Client.Avatar;
using Pavuro.Client.Items;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>The mount of a vehicle, on which it carries a weapon.</summary>
public sealed class VehiclePickupOwner : QBPickupOwner
{
    SceneObject mount = null!;

    public void Init(QBRuntimeDataVariable currentItem, QBRuntimeDataVariable isFiring, SceneObject mount)
    {
        // Stored first, so that Equip finds the mount as soon as the inherited Init has run.
        this.mount = mount;
        Init(currentItem, isFiring);
    }

    protected override void LateUpdate()
    {
        // With LastLineOfFireTime at 10, the weapon still follows LookDirection at 11.4, but is no
        // longer turned here from 11.5 on.
        if (CurrentItem.OrNone() is { } item && Time.Now < LastLineOfFireTime + 1.5f)
            item.UpdateWithDirection(LookDirection);
    }

    protected override void Equip(AvatarItemType type, int variantId) => Hold(type, variantId, mount, Vector3.Zero);
}

/// <summary>Arms and mends a vehicle with what its driver comes by.</summary>
public sealed class VehicleEquipable : QBEquipable
{
    QBInteractableBase interactable = null!;
    QBRuntimeDataVariable currentItem = null!;

    public void Init(QBInteractableBase interactable, QBRuntimeDataVariable currentItem) => (this.interactable, this.currentItem) = (interactable, currentItem);

    public override bool Equip(AvatarItemType type, AvatarEquipableType equipType, DataDictionary? itemData, int variantID)
    {
        // Health comes as damage of negative infinity: VehicleInteractable subtracts the amount,
        // so Health rises instead of falling. What is neither weapon nor health changes nothing
        // and returns false.
        if (equipType == AvatarEquipableType.Weapon)
            currentItem.Value = NewRecord(type, itemData, variantID);
        else if (type == AvatarItemType.Health)
            interactable.TakeDamage(float.NegativeInfinity, null, PlayerKilledByType.None);
        else
            return false;
        return true;
    }

    public override void Unequip() => currentItem.Value = new DataDictionary();

    public override void Holster() => Ask(currentItem, HeldItem.Holster);

    public override void Unholster() => Ask(currentItem, HeldItem.Unholster);
}

/// <summary>On something that a player wears: what it comes by is his.</summary>
public sealed class QBEquipableProxy : QBEquipable
{
    /// <summary>The wearer's own.</summary>
    public QBEquipable Equipable { get; set; } = null!;

    public override bool Equip(AvatarItemType type, AvatarEquipableType equipType, DataDictionary? itemData, int variantID) =>
        Equipable.Equip(type, equipType, itemData, variantID);

    public override void Unequip() => Equipable.Unequip();
}
