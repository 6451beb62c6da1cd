using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>
/// An object that can take damage and have temporary modifiers. Other code queries it for values such as the current speed. Modifiers have
/// no lasting effect unless a subclass stores them.
/// </summary>
public abstract class QBInteractableBase : QBComponent
{
    /// <param name="amount">Negative amounts heal.</param>
    /// <param name="damageDealer">Null if no player caused it.</param>
    public abstract void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType);

    /// <param name="id">Actor number of the player who caused it; -1 for none.</param>
    public virtual void AddModifier(AvatarModifierPackageType type, int id,
        AvatarModifierPackage.AvatarModifier[]? additionalModifiers = null)
    {
    }

    public virtual bool HasModifier(AvatarModifierPackageType type) => false;

    public virtual void RemoveModifier(AvatarModifierPackageType type, int id)
    {
    }

    public virtual bool HasModifierEffect(AvatarModifierEffect effect) => false;

    /// <summary>Applies the active modifiers to a value.</summary>
    public virtual float HandleModifierEffect(AvatarModifierEffect effect, float baseValue) => baseValue;

    public virtual void ClearModifiers()
    {
    }
}
