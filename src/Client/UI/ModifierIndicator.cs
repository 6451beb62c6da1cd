using Pavuro.Client.Cameras;

namespace Pavuro.Client.UI;

/// <summary>Shows the player that his avatar is poisoned, burning or frozen. Being built here.</summary>
public sealed class ModifierIndicator : Component
{
    public void Initialize(IFollowedAvatar avatar)
    {
    }

    public void ResetIndicators()
    {
    }
}
