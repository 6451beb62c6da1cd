using Pavuro.Client.SpawnRoles;
using Pavuro.Client.Themes;

namespace Pavuro.Client.Avatar;

/// <summary>What water does to the player's body: it slows him, carries him, and takes his breath.</summary>
public sealed class WaterState
{
    const float SuffocationDamage = 5, UsualOxygen = 20;

    /// <summary>How deep the head is in the water; those with gills need it wet instead.</summary>
    const float HeadUnderWater = 0.6f;

    /// <summary>Strokes are strongest once the body is wholly under water.</summary>
    const float DeepWater = 0.7f;

    readonly WaterPlaneManager? water;
    readonly AvatarModifierPackage.AvatarModifier[] additionalUnderWaterModifiers;
    readonly float oxygenMax = UsualOxygen;
    readonly bool hasGillsNoLungs;

    /// <param name="water">None for a world without any.</param>
    public WaterState(WaterPlaneManager? water, WorldObjectSkillDataManager skillDataManager)
    {
        this.water = water;
        additionalUnderWaterModifiers =
        [
            new(AvatarModifierType.Multiply, AvatarModifierEffect.Speed, () => (1 - Proximity) * 0.3f + 0.7f),
            new(AvatarModifierType.Multiply, AvatarModifierEffect.JumpPower, () => Proximity > DeepWater ? 2 : 1),
        ];
        if (skillDataManager.HasSkill(AvatarAttributeSettingType.OxygenSupply))
            oxygenMax = skillDataManager.GetSkillFloatValue(AvatarAttributeSettingType.OxygenSupply);
        hasGillsNoLungs = skillDataManager.HasSkill(AvatarAttributeSettingType.BreathesWater);
        Oxygen = oxygenMax;
    }

    /// <summary>Seconds of breath.</summary>
    public float Oxygen { get; private set; }

    public float MostOxygen => oxygenMax;

    /// <summary>How much of the body is under water, from 0 to 1.</summary>
    public float Proximity { get; private set; }

    /// <summary>In every fixed step, after the move.</summary>
    public void Update(Vector3 worldPosition, QBInteractableBase interactable)
    {
        Proximity = water.OrNone()?.ComputeAvatarWaterProximity(worldPosition) ?? 0;
        if (Proximity > 0)
            interactable.AddModifier(AvatarModifierPackageType.Underwater, -1, additionalUnderWaterModifiers);
        else if (interactable.HasModifier(AvatarModifierPackageType.Underwater))
            interactable.RemoveModifier(AvatarModifierPackageType.Underwater, -1);

        if (Proximity >= HeadUnderWater == hasGillsNoLungs)
        {
            Oxygen = oxygenMax;
            return;
        }
        Oxygen = MathF.Max(0, Oxygen - Time.Delta);
        if (Oxygen == 0)
            interactable.TakeDamage(SuffocationDamage * Time.Delta, null, PlayerKilledByType.Environmental);
    }

    /// <summary>A deep breath: the player died, came back, or changed his role.</summary>
    public void Refill() => Oxygen = oxygenMax;
}
