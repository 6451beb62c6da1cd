namespace Pavuro.Client.Progression;

/// <summary>
/// Whether today's reward for playing a while has been collected. It can be claimed in several places, and is counted down in one.
/// </summary>
public static class RewardTracker
{
    /// <summary>Somebody claims it.</summary>
    public static ref Listeners<Action> CollectedChanged => ref Present.Changed;

    public static bool IsCollected
    {
        get => Present.IsCollected;
        set => Present.IsCollected = value;
    }

    static Kept Present => SessionState.Get<Kept>();

    /// <summary>Does nothing when it has been collected.</summary>
    public static void Collect()
    {
        if (!IsCollected)
            Present.Changed.All?.Invoke();
    }

    sealed class Kept
    {
        public bool IsCollected;
        public Listeners<Action> Changed;
    }
}
