namespace Pavuro.Client.Session;

/// <summary>The rules that a world's builder sets for playing it. So far only the one that others ask for.</summary>
public sealed class GameSetupOptions : Component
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
