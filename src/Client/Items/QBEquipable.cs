using Pavuro.Client.Avatars;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Equips items for the local player's avatar or vehicle.</summary>
public abstract class QBEquipable : QBComponent
{
    /// <summary>Whether this item can be equipped now.</summary>
    public abstract bool CanEquip(AvatarItemType type);

    /// <summary>Returns false if the item can't be equipped.</summary>
    /// <param name="itemData">Settings of the item from its pickup; null for a normal item.</param>
    /// <param name="pickup">The id of the pickup, if the server decides whether the player gets the item.</param>
    public abstract bool Equip(AvatarItemType type, DataDictionary? itemData = null, int variantID = 0, int pickup = 0);

    public abstract void Unequip();

    public virtual void Holster()
    {
    }

    public virtual void Unholster()
    {
    }

    /// <summary>Sends a new item to all clients.</summary>
    /// <param name="isPutAway">Whether it only reloads the same item, which is in its holster and stays there.</param>
    protected static void TakeUp(QBRuntimeDataVariable currentItem, AvatarItemType type, DataDictionary? itemData, int variantID,
        int pickup, bool isPutAway = false)
    {
        var record = DataDictionary.Take();
        record[HeldItem.Type] = ValueBox.Of((int)type);
        record[HeldItem.VariantId] = ValueBox.Of(variantID);
        // Players who join later only receive this value.
        record[HeldItem.UpdateItemState] = ValueBox.Of(HeldItem.ResetAmmo | (isPutAway ? HeldItem.Holster : 0));
        if (pickup != 0)
            record[HeldItem.Pickup] = ValueBox.Of(pickup);
        if (itemData is not null)
            record[HeldItem.ItemData] = HashtableFunctions.DeepCopyHashTable(itemData);
        currentItem.Value = record;
        record.ReturnToPool();
    }

    /// <returns>Always true.</returns>
    protected static bool Apply(ItemEffect effect, QBInteractableBase body)
    {
        foreach (var modifier in effect.Ends)
            body.RemoveModifier(modifier, -1);
        if (effect.Heals)
            body.TakeDamage(float.NegativeInfinity, null, PlayerKilledByType.None);
        if (effect.Begins != AvatarModifierPackageType.None)
            body.AddModifier(effect.Begins, -1);
        return true;
    }

    /// <summary>Changes the state of the held item.</summary>
    protected static void Ask(QBRuntimeDataVariable currentItem, int request)
    {
        if (currentItem.Value is not DataDictionary record)
            return;
        record[HeldItem.UpdateItemState] = request;
        currentItem.Value = record;
        record.ReturnToPool();
    }
}
