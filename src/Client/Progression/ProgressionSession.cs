namespace Pavuro.Client.Progression;

/// <summary>State of a single session.</summary>
sealed class ProgressionSession
{
    public bool IsWelcomeRewardClaimed;
}
