namespace Pavuro.Client.Progression;

/// <summary>What holds for one session.</summary>
sealed class ProgressionSession
{
    public bool IsWelcomeRewardClaimed;
}
