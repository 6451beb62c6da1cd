namespace Pavuro.Client.Flow;

/// <summary>Notices that nobody is at the keyboard any more. Being built here.</summary>
public static class AwayMonitor
{
    public static void Initialize(QBGameMode gameMode)
    {
    }

    /// <summary>Once a frame while playing.</summary>
    public static void Update()
    {
    }

    /// <summary>While the program is paused, on another thread.</summary>
    public static void BackgroundUpdate()
    {
    }
}
