using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Shows the player that his avatar is healed. Being built here.</summary>
public sealed class HealingIndicator : Component
{
    public void ShowHealing(float amount, QBPlayer? dealer, PlayerKilledByType cause)
    {
    }
}
