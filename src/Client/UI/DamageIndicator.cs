using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Shows the player that his avatar is hurt, and from where. Being built here.</summary>
public sealed class DamageIndicator : Component
{
    public void ShowDamage(float amount, QBPlayer? dealer, PlayerKilledByType cause)
    {
    }

    public void ResetIndicators()
    {
    }
}
