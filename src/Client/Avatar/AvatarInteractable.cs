namespace Pavuro.Client.Avatar;

/// <summary>The player's own body as something that can be hurt. So far it feels what changes its movement; health is being built here.</summary>
public sealed class AvatarInteractable : QBInteractableBase
{
    readonly AvatarModifierPackages modifierPackages = new();

    /// <summary>How much, by whom, and how.</summary>
    public event Action<float, QBPlayer?, PlayerKilledByType>? OnDamageTaken;

    public override void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType) =>
        OnDamageTaken?.Invoke(amount, damageDealer, damageType);

    public override void AddModifier(AvatarModifierPackageType type, int id, AvatarModifierPackage.AvatarModifier[]? additionalModifiers = null) =>
        modifierPackages.AddModifier(type, id, additionalModifiers);

    public override bool HasModifier(AvatarModifierPackageType type) => modifierPackages.HasModifier(type);

    public override void RemoveModifier(AvatarModifierPackageType type, int id) => modifierPackages.RemoveModifier(type, id);

    public override bool HasModifierEffect(AvatarModifierEffect effect) => modifierPackages.HasModifierEffect(effect);

    public override float HandleModifierEffect(AvatarModifierEffect effect, float baseValue) => modifierPackages.HandleModifierEffect(effect, baseValue);

    public override void ClearModifiers() => modifierPackages.ClearModifiers();

    /// <summary>Whatever the body touches does to it what its material does.</summary>
    public void HandleMoveHit(QBControllerColliderHit moveHit) => AddModifier(moveHit.Material.ModifierPackageType, -1);

    protected override void Update() => modifierPackages.Update();
}
