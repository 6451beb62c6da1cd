namespace Pavuro.Client.Session;

/// <summary>Rules set by the game's owner.</summary>
public static class GameSetupOptions
{
    /// <summary>Whether players can revive where they died.</summary>
    public static bool IsReviveEnabled
    {
        get => SessionState.Get<Kept>().IsReviveEnabled;
        set => SessionState.Get<Kept>().IsReviveEnabled = value;
    }

    sealed class Kept
    {
        public bool IsReviveEnabled = true;
    }
}
