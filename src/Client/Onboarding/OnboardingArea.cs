using Pavuro.Client.Session;

namespace Pavuro.Client.Onboarding;

/// <summary>What new players are shown.</summary>
public sealed class OnboardingArea : GameArea
{
    public override void Reset() => FirstTimeEventManager.Destroy();
}
