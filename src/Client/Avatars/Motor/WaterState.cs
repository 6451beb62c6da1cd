using Pavuro.Client.Roles;
using Pavuro.Client.Themes;

namespace Pavuro.Client.Avatars;

/// <summary>The effects of water on the player's body: it swims, moves more slowly, and uses up oxygen.</summary>
public sealed class WaterState
{
    const float SuffocationDamage = 5, UsualOxygen = 20;

    /// <summary>Depth from which the head is under water. Avatars with gills need at least this depth to breathe.</summary>
    const float HeadUnderWater = 0.6f;

    /// <summary>Minimum depth for the strongest strokes.</summary>
    const float DeepWater = 0.7f;

    readonly WaterPlaneManager? water;
    readonly AvatarModifierPackage.AvatarModifier[] additionalUnderWaterModifiers;
    readonly float oxygenMax = UsualOxygen;
    readonly bool hasGillsNoLungs;

    bool isBreathing = true;

    /// <param name="water">Null for worlds without water.</param>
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

    /// <summary>Seconds of oxygen left.</summary>
    public float Oxygen { get; private set; }

    /// <summary>Fraction of the oxygen that is left. Some classes have none at all.</summary>
    public float OxygenShare => isBreathing ? 1 : oxygenMax > 0 ? Oxygen / oxygenMax : 0;

    /// <summary>Fraction of the body that is under water.</summary>
    public float Proximity { get; private set; }

    /// <summary>Call this in every fixed step, after the move.</summary>
    /// <param name="size">The size of the body; 1 is normal.</param>
    public void Update(Vector3 worldPosition, float size, QBInteractableBase interactable)
    {
        Proximity = water.OrNull()?.ComputeAvatarWaterProximity(worldPosition, size) ?? 0;
        if (Proximity > 0)
            interactable.AddModifier(AvatarModifierPackageType.Underwater, -1, additionalUnderWaterModifiers);
        else if (interactable.HasModifier(AvatarModifierPackageType.Underwater))
            interactable.RemoveModifier(AvatarModifierPackageType.Underwater, -1);

        isBreathing = Proximity >= HeadUnderWater == hasGillsNoLungs;
        if (isBreathing)
        {
            Oxygen = oxygenMax;
            return;
        }
        Oxygen = MathF.Max(0, Oxygen - Time.Delta);
        if (Oxygen == 0)
            interactable.TakeDamage(SuffocationDamage * Time.Delta, null, PlayerKilledByType.Environmental);
    }

    /// <summary>Refills the oxygen, after the player has died, respawned or changed the class.</summary>
    public void Refill() => Oxygen = oxygenMax;
}
