using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>
/// What can be hurt, and changed for a while. Whoever moves, bounces or is hit asks it for the values that hold now. Nothing lasts on it
/// unless its kind keeps modifiers.
/// </summary>
public abstract class QBInteractableBase : QBComponent
{
    /// <param name="amount">Less than nothing heals.</param>
    /// <param name="damageDealer">None when nobody in particular did it.</param>
    public abstract void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType);

    /// <param name="id">The actor who did it; -1 for nobody.</param>
    public virtual void AddModifier(AvatarModifierPackageType type, int id,
        AvatarModifierPackage.AvatarModifier[]? additionalModifiers = null)
    {
    }

    public virtual bool HasModifier(AvatarModifierPackageType type) => false;

    public virtual void RemoveModifier(AvatarModifierPackageType type, int id)
    {
    }

    public virtual bool HasModifierEffect(AvatarModifierEffect effect) => false;

    /// <summary>A value as the modifiers that act now make it.</summary>
    public virtual float HandleModifierEffect(AvatarModifierEffect effect, float baseValue) => baseValue;

    public virtual void ClearModifiers()
    {
    }
}
