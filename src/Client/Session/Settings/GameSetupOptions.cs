namespace Pavuro.Client.Session;

/// <summary>The rules that a game's owner has set for playing it.</summary>
public static class GameSetupOptions
{
    /// <summary>Players may come back to life where they died.</summary>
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
