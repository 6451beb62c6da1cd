using Pavuro.Client.Progression;
using Pavuro.Client.UI;

namespace Pavuro.Client.RoleScreens;

/// <summary>Closes a window that shows what the player can try, when the trial ends because they have died.</summary>
public sealed class TierTrialWindow : Component
{
    /// <summary>The tier that the player is trying.</summary>
    public required GamePassTier Tier { get; init; }

    protected override void OnCreate() => GamePassesManager.OnPlayerPlanetDataUpdated += OnUpdate;

    protected override void OnDestroy() => GamePassesManager.OnPlayerPlanetDataUpdated -= OnUpdate;

    void OnUpdate()
    {
        if (GamePassesManager.UsableTier < Tier)
            FindAbove<IUIStack>()?.Close(Object);
    }
}
