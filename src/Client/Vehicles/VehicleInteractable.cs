using Pavuro.Client.Avatars;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;

namespace Pavuro.Client.Vehicles;

/// <summary>Applies damage to a vehicle on its driver's client. Shields don't protect vehicles, and poison doesn't affect them.</summary>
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
