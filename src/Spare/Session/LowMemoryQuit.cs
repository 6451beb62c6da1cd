using Pavuro.Client.Session;

namespace Pavuro.Spare;

/// <summary>For systems that kill programs when memory is low: lets the player leave in an orderly way before that.</summary>
public sealed class LowMemoryQuit
{
    bool hasQuit;

    /// <summary>Called by the system, possibly repeatedly.</summary>
    public void OnLowMemory()
    {
        if (hasQuit)
            return;
        hasQuit = true;
        Log.Info("Quitting due to low memory");
        StatsWrapper.Count("LowMemoryQuit", 1);
        QBGameControllerBase.ApplicationQuit(null);
    }
}
