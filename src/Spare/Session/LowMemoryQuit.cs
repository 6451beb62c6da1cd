using Pavuro.Client.Session;

namespace Pavuro.Spare;

/// <summary>For systems that end programs when memory runs low: the player leaves in order before that.</summary>
public sealed class LowMemoryQuit
{
    bool hasQuit;

    /// <summary>The system tells that little is left. It may do so again and again.</summary>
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
