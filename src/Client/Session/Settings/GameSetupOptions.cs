namespace Pavuro.Client.Session;

/// <summary>Rules set by the game's owner.</summary>
public static class GameSetupOptions
{
    /// <summary>Whether players can revive where they died.</summary>
    public static bool IsReviveEnabled
    {
        get => SessionState.Get<PerSession>().IsReviveEnabled;
        set => SessionState.Get<PerSession>().IsReviveEnabled = value;
    }

    sealed class PerSession
    {
        public bool IsReviveEnabled = true;
    }
}
