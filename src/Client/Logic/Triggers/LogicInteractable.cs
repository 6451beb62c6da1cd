using Pavuro.Client.Avatar;
using Pavuro.Client.Session;

namespace Pavuro.Client.Logic;

/// <summary>Feels hits on a logic object. Nothing else can be done to it.</summary>
public sealed class LogicInteractable : QBInteractableBase
{
    public event Action? OnDamageEvent;

    public override void TakeDamage(float amount, QBPlayer? damageDealer, PlayerKilledByType damageType) => OnDamageEvent?.Invoke();
}
