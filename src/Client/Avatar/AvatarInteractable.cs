/*
 * Keeps the health of the player's own body and passes modifier calls on to one set of modifier
 * packages. Hits from outside and the damage worked out each frame both go through TakeDamage, so
 * invulnerability and the damage multiplier count for either. Touching a material adds that
 * material's modifier, which later frames then read.
 */
using Pavuro.Client.Physics;
using Pavuro.Client.Session;

namespace Pavuro.Client.Avatar;

/// <summary>The player's own body as something that can be hurt. Shield, killers and healing are being built here.</summary>
public sealed class AvatarInteractable : QBInteractableBase
{
    public const float MaxHealth = 100;

    readonly AvatarModifierPackages modifierPackages = new();

    /// <summary>How much, by whom, and how.</summary>
    public event Action<float, QBPlayer?, PlayerKilledByType>? OnDamageTaken;

    public float Health { get; private set; } = MaxHealth;

    public override void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType)
    {
        // Leaves before anything changes, so listeners hear nothing of a hit on an invulnerable
        // body.
        if (HasModifierEffect(AvatarModifierEffect.Invulnerable))
            return;
        amount *= HandleModifierEffect(AvatarModifierEffect.DamageMultiplier, 1);
        // With 30 health, a hit of 40 and a multiplier of 1.5, amount is 60 and health stops at 0.
        // Listeners run after this and are told 60, not the 30 that was lost.
        Health = Math.Clamp(Health - amount, 0, MaxHealth);
        OnDamageTaken?.Invoke(amount, damageDealer, damageType);
    }

    /// <summary>As on the first day, and safe for a moment.</summary>
    public void Revive()
    {
        Health = MaxHealth;
        // Clearing comes first, or it would take the new spawn protection away too.
        ClearModifiers();
        AddModifier(AvatarModifierPackageType.SpawnProtection, -1);
    }

    public override void AddModifier(AvatarModifierPackageType type, int id, AvatarModifierPackage.AvatarModifier[]? additionalModifiers = null) =>
        modifierPackages.AddModifier(type, id, additionalModifiers);

    public override bool HasModifier(AvatarModifierPackageType type) => modifierPackages.HasModifier(type);

    public override void RemoveModifier(AvatarModifierPackageType type, int id) => modifierPackages.RemoveModifier(type, id);

    public override bool HasModifierEffect(AvatarModifierEffect effect) => modifierPackages.HasModifierEffect(effect);

    public override float HandleModifierEffect(AvatarModifierEffect effect, float baseValue) => modifierPackages.HandleModifierEffect(effect, baseValue);

    public override void ClearModifiers() => modifierPackages.ClearModifiers();

    /// <summary>Whatever the body touches does to it what its material does.</summary>
    public void HandleMoveHit(QBControllerColliderHit moveHit) => AddModifier(moveHit.Material.ModifierPackageType, -1);

    protected override void Update()
    {
        modifierPackages.Update();
        // Both rates are per second and start from 0, so without such effects TakeDamage isn't
        // called.
        float damage = HandleModifierEffect(AvatarModifierEffect.EnvironmentDamagePrSec, 0) + HandleModifierEffect(AvatarModifierEffect.PoisonDamagePrSec, 0);
        if (damage != 0)
            TakeDamage(damage * Time.Delta, null, PlayerKilledByType.Environmental);
    }
}
