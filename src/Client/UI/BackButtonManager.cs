namespace Pavuro.Client.UI;

/// <summary>Gives the back key to whoever asked for it last. Being built here.</summary>
public static class BackButtonManager
{
    /// <summary>Once a frame while playing.</summary>
    public static void Update()
    {
    }

    /// <summary>Nobody may listen on into the next session.</summary>
    public static void PostDestroyCleanup()
    {
    }
}
