namespace Pavuro.Client.Progression;

/// <summary>
/// Whether today's reward for playing has been collected. It can be claimed in several places, but there is only one countdown.
/// </summary>
public static class RewardTracker
{
    /// <summary>Called when the player claims the reward.</summary>
    public static ref Listeners<Action> CollectedChanged => ref Present.Changed;

    public static bool IsCollected
    {
        get => Present.IsCollected;
        set => Present.IsCollected = value;
    }

    static PerSession Present => SessionState.Get<PerSession>();

    /// <summary>Does nothing if the reward has already been collected.</summary>
    public static void Collect()
    {
        if (!IsCollected)
            Present.Changed.All?.Invoke();
    }

    sealed class PerSession
    {
        public bool IsCollected;
        public Listeners<Action> Changed;
    }
}
