/*
 * Stands in for a player's body where there is no session. Modifiers are kept in one
 * AvatarModifierPackages, to which the modifier methods forward and which Update advances. Damage
 * is only passed on to listeners of OnDamageTaken, so a scene decides for itself what a hit means.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>A body in a scene without a session. Objects affect it when it touches them, but nothing can kill it.</summary>
public sealed class OfflineBody : QBInteractableBase, IMoveHitHandler
{
    readonly AvatarModifierPackages modifierPackages = new();

    public OfflineBody() => LooksForParent = false;

    /// <summary>Amount, attacker and cause.</summary>
    public event Action<float, QBPlayer?, PlayerKilledByType>? OnDamageTaken;

    /// <summary>
    /// Subtracts nothing and keeps no health; without a listener the call has no effect.
    /// </summary>
    public override void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType) =>
        OnDamageTaken?.Invoke(amount, damageDealer, damageType);

    public override void AddModifier(AvatarModifierPackageType type, int id,
        AvatarModifierPackage.AvatarModifier[]? additionalModifiers = null) =>
        modifierPackages.AddModifier(type, id, additionalModifiers);

    public override bool HasModifier(AvatarModifierPackageType type) => modifierPackages.HasModifier(type);

    public override void RemoveModifier(AvatarModifierPackageType type, int id) => modifierPackages.RemoveModifier(type, id);

    public override bool HasModifierEffect(AvatarModifierEffect effect) => modifierPackages.HasModifierEffect(effect);

    public override float HandleModifierEffect(AvatarModifierEffect effect, float baseValue) =>
        modifierPackages.HandleModifierEffect(effect, baseValue);

    public override void ClearModifiers() => modifierPackages.ClearModifiers();

    /// <summary>
    /// Touching a cube applies the modifier of its material. Contacts share the id -1, so a caller
    /// that wants to remove such a modifier must pass -1 as well.
    /// </summary>
    public void HandleMoveHit(QBControllerColliderHit moveHit) => AddModifier(moveHit.Material.ModifierPackageType, -1);

    protected override void Update() => modifierPackages.Update();
}
