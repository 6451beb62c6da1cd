using Pavuro.Client.Avatars;
using Pavuro.Client.Session;

namespace Pavuro.Client.Logic;

/// <summary>Reports hits on a logic object. Other interactions have no effect.</summary>
public sealed class LogicInteractable : QBInteractableBase
{
    public event Action? OnDamageEvent;

    public override void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType) => OnDamageEvent?.Invoke();
}
