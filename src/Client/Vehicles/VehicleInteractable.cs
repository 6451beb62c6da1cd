using Pavuro.Client.Avatar;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;

namespace Pavuro.Client.Vehicles;

/// <summary>
/// A vehicle as something that can be hurt, where its driver plays. Its shield holds nothing off, and nothing poisons it.
/// </summary>
public sealed class VehicleInteractable : QBInteractable, IMoveHitHandler
{
    public override void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType)
    {
        if (!IgnoreDamage(damageDealer))
            Health.Value -= amount;
    }

    public override void AddModifier(AvatarModifierPackageType type, int id,
        AvatarModifierPackage.AvatarModifier[]? additionalModifiers = null)
    {
        if (type is not (AvatarModifierPackageType.Poison or AvatarModifierPackageType.None))
            base.AddModifier(type, id, additionalModifiers);
    }

    public void HandleMoveHit(QBControllerColliderHit moveHit) => AddModifier(moveHit.Material.ModifierPackageType, -1);
}
