using Pavuro.Client.Avatar;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Items;

/// <summary>Takes items up for the player's own avatar: into its hand, or to act on its body.</summary>
public sealed class AvatarEquipable : QBEquipable
{
    QBInteractableBase interactableLocal = null!;
    QBRuntimeDataVariable currentItem = null!;
    bool isAbleToCollectPickups, isAbleToEquipWeapons;

    public void Init(QBInteractableBase interactable, QBRuntimeDataVariable currentItem, WorldObjectSkillDataManager skills)
    {
        (interactableLocal, this.currentItem) = (interactable, currentItem);
        isAbleToCollectPickups = !skills.HasSkill(AvatarAttributeSettingType.UnableToCollectPickups);
        isAbleToEquipWeapons = !skills.HasSkill(AvatarAttributeSettingType.UnableToEquipWeapons);
    }

    public override bool CanEquip(AvatarItemType type) =>
        ItemKinds.Of(type).Effect is null ? IsAbleToHold(type) && !interactableLocal.HasModifierEffect(AvatarModifierEffect.DisableWeapons) : isAbleToCollectPickups;

    public override bool Equip(AvatarItemType type, DataDictionary? itemData = null, int variantID = 0) =>
        ItemKinds.Of(type).Effect is { } effect ? isAbleToCollectPickups && Apply(effect, interactableLocal) : Hold(type, itemData, variantID);

    /// <summary>Nobody is left without a hand.</summary>
    public override void Unequip() => Hold(AvatarItemType.Hand, null, 0);

    public override void Holster() => Ask(currentItem, HeldItem.Holster);

    public override void Unholster() => Ask(currentItem, HeldItem.Unholster);

    public bool GetIsEquipped(AvatarItemType type) => HeldItem.ReadType((DataDictionary)currentItem.Value!) == type;

    /// <summary>Large hands only slap.</summary>
    public void EquipSlapGun() => currentItem.Value = new DataDictionary { [HeldItem.Type] = (int)AvatarItemType.SlapGun };

    /// <summary>Some bear no weapons, but everybody can carry something home.</summary>
    bool IsAbleToHold(AvatarItemType type) => isAbleToEquipWeapons || type is AvatarItemType.Hand or AvatarItemType.CollectTheItemCollectable;

    bool Hold(AvatarItemType type, DataDictionary? itemData, int variantID)
    {
        if (!IsAbleToHold(type))
            return false;
        if (interactableLocal.HasModifierEffect(AvatarModifierEffect.DisableWeapons))
        {
            currentItem.Value = new DataDictionary { [HeldItem.Type] = (int)AvatarItemType.Hand, [HeldItem.VariantId] = 0 };
            return false;
        }
        currentItem.Value = NewRecord(type, itemData, variantID);
        return true;
    }
}
