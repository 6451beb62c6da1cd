using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>What can be hurt, and changed for a while. Whoever moves, bounces or is hit asks it for the values that hold now.</summary>
public abstract class QBInteractableBase : QBComponent
{
    /// <param name="amount">Less than nothing heals.</param>
    /// <param name="damageDealer">None when nobody in particular did it.</param>
    public abstract void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType);

    /// <param name="id">The actor who did it; -1 for nobody.</param>
    public abstract void AddModifier(AvatarModifierPackageType type, int id, AvatarModifierPackage.AvatarModifier[]? additionalModifiers = null);

    public abstract bool HasModifier(AvatarModifierPackageType type);

    public abstract void RemoveModifier(AvatarModifierPackageType type, int id);

    public abstract bool HasModifierEffect(AvatarModifierEffect effect);

    /// <summary>A value as the modifiers that act now make it.</summary>
    public abstract float HandleModifierEffect(AvatarModifierEffect effect, float baseValue);

    public abstract void ClearModifiers();
}
