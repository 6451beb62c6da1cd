using Pavuro.Client.Avatar;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Takes items up for somebody who belongs to the player at this machine.</summary>
public abstract class QBEquipable : QBComponent
{
    /// <summary>Whether it can take that item now.</summary>
    public abstract bool CanEquip(AvatarItemType type);

    /// <summary>False when it can't.</summary>
    /// <param name="itemData">What the pickup says of its item; none for an ordinary one.</param>
    public abstract bool Equip(AvatarItemType type, DataDictionary? itemData = null, int variantID = 0);

    public abstract void Unequip();

    public virtual void Holster()
    {
    }

    public virtual void Unholster()
    {
    }

    /// <summary>Tells all clients of a new item.</summary>
    protected static void TakeUp(QBRuntimeDataVariable currentItem, AvatarItemType type, DataDictionary? itemData, int variantID)
    {
        var record = DataDictionary.Take();
        record[HeldItem.Type] = ValueBox.Of((int)type);
        record[HeldItem.VariantId] = ValueBox.Of(variantID);
        record[HeldItem.UpdateItemState] = ValueBox.Of(HeldItem.ResetAmmo);
        if (itemData is not null)
            record[HeldItem.ItemData] = HashtableFunctions.DeepCopyHashTable(itemData);
        currentItem.Value = record;
        record.GiveBack();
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

    /// <summary>Asks something of the item that is held.</summary>
    protected static void Ask(QBRuntimeDataVariable currentItem, int wish)
    {
        if (currentItem.Value is not DataDictionary record)
            return;
        record[HeldItem.UpdateItemState] = wish;
        currentItem.Value = record;
        record.GiveBack();
    }
}
