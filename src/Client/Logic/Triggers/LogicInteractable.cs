using Pavuro.Client.Avatar;
using Pavuro.Client.Session;

namespace Pavuro.Client.Logic;

/// <summary>Feels hits on a logic object. Nothing else can be done to it.</summary>
public sealed class LogicInteractable : QBInteractableBase
{
    public event Action? OnDamageEvent;

    public override void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType) => OnDamageEvent?.Invoke();

    public override void AddModifier(AvatarModifierPackageType type, int id, AvatarModifierPackage.AvatarModifier[]? additionalModifiers = null)
    {
    }

    public override bool HasModifier(AvatarModifierPackageType type) => false;

    public override void RemoveModifier(AvatarModifierPackageType type, int id)
    {
    }

    public override bool HasModifierEffect(AvatarModifierEffect effect) => false;

    public override float HandleModifierEffect(AvatarModifierEffect effect, float baseValue) => baseValue;

    public override void ClearModifiers()
    {
    }
}
