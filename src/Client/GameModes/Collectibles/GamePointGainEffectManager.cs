namespace Pavuro.Client.GameModes;

/// <summary>Shows how game points are gained. Being built here.</summary>
public static class GamePointGainEffectManager
{
    /// <summary>Nobody may listen on into the next session.</summary>
    public static void PostResetCleanup()
    {
    }
}
