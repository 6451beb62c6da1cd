using Pavuro.Client.Cameras;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Avatars;

/// <summary>The avatar's item, health and boosters.</summary>
public sealed partial class QBAvatarLocal
{
    const int UsualHealth = 100;

    float boostedHealthMultiplier = 1;

    Action<IFirstPersonItem>? itemTaken;

    IPlayerHands OwnHands { get; }

    /// <summary>Call this when an item was equipped.</summary>
    public void OnEquip(IFirstPersonItem item)
    {
        SceneObject.Get<AvatarFader>()?.OnPartsChanged();
        spawnRoleDataReceiver?.IsInGunMode.Value = OwnHands.AreAiming;
        OnHolsteredChanged();
        itemTaken?.Invoke(item);
    }

    /// <summary>Call this when the item was put away or taken out again.</summary>
    public void OnHolsteredChanged() => spawnRoleDataReceiver?.PickupItemIsInHand.Value = OwnHands.AreHolding;

    void UpdateMaxHealth()
    {
        int health = Skills.HasSkill(AvatarAttributeSettingType.MaxHealth)
            ? Skills.GetSkillIntValue(AvatarAttributeSettingType.MaxHealth)
            : UsualHealth;
        MaxHealth.Value = (int)MathF.Floor(boostedHealthMultiplier * health);
        spawnRoleDataReceiver?.MaxHealth.Value = MaxHealth.Value;
    }

    /// <summary>
    /// A new health booster also heals, unless the player is dead. When it ends, the fraction of the remaining health stays the same.
    /// </summary>
    void OnHealthBoostedChanged()
    {
        float share = Health.Value / MaxHealth.Value;
        boostedHealthMultiplier = 1;
        if (QBGameControllerBase.LocalPlayer.BoostController.TryGetActiveBoost(BoostType.ExtraHealthFloatMultiplier, out var boost))
            (boostedHealthMultiplier, share) = (boost.Value / 100f + 1, IsInMode(SpawnRoleModeType.Dead) ? share : 1);
        UpdateMaxHealth();
        Health.Value = share * MaxHealth.Value;
    }
}
