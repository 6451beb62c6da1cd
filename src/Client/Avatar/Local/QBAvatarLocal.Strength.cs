/*
 * Passes what the hands hold, and the greatest health there may be, on to the receiver of the
 * spawn role if there is one. The greatest health is the skill's value, or else 100, times a
 * multiplier that OnHealthBoostedChanged keeps for UpdateMaxHealth.
 */
using Pavuro.Client.Items;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Avatar;

/// <summary>What the avatar holds, and what makes it stronger.</summary>
public sealed partial class QBAvatarLocal
{
    const int UsualHealth = 100;

    float boostedHealthMultiplier = 1;

    bool InGunMode => PickupOwner.InGunMode;

    void OnEquipItem(PickupItem item)
    {
        SceneObject.Get<AvatarFader>()?.OnPartsChanged();
        spawnRoleDataReceiver?.IsInGunMode.Value = PickupOwner.InGunMode;
        spawnRoleDataReceiver?.PickupItemIsInHand.Value = PickupOwner.PickupItemIsInHand;
    }

    void OnHolsteredChanged(bool isHolstered) => spawnRoleDataReceiver?.PickupItemIsInHand.Value = PickupOwner.PickupItemIsInHand;

    /// <summary>Large hands keep on slapping.</summary>
    void OnUnequip()
    {
        if (InteractableLocal.HandleModifierEffect(AvatarModifierEffect.Scale, 1) <= 1 || !Equipable.GetIsEquipped(AvatarItemType.SlapGun))
            Equipable.Unequip();
    }

    void UpdateMaxHealth()
    {
        int health = skills.HasSkill(AvatarAttributeSettingType.MaxHealth) ? skills.GetSkillIntValue(AvatarAttributeSettingType.MaxHealth) : UsualHealth;
        // Rounded down to whole points: 1.25 times 110 is 137.5 and becomes 137.
        MaxHealth.Value = (int)MathF.Floor(boostedHealthMultiplier * health);
        spawnRoleDataReceiver?.MaxHealth.Value = MaxHealth.Value;
    }

    /// <summary>A new booster heals as well; when it ends, the same share of health is left.</summary>
    void OnHealthBoostedChanged()
    {
        // Taken before UpdateMaxHealth changes the divisor: 75 of 150 is 0.5, which leaves 50 of
        // 100 once the booster has ended.
        float share = Health.Value / MaxHealth.Value;
        boostedHealthMultiplier = 1;
        // A booster of 50 makes the multiplier 1.5 and the share 1: 150 of 150 on the usual
        // health.
        if (QBGameControllerBase.LocalPlayer.BoostController.TryGetActiveBoost(BoostType.ExtraHealthFloatMultiplier, out var boost))
            (boostedHealthMultiplier, share) = (boost.Value / 100f + 1, 1);
        UpdateMaxHealth();
        Health.Value = share * MaxHealth.Value;
    }
}
