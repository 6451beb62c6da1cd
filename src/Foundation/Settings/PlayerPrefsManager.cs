using System.Text.Json;

namespace Pavuro.Foundation;

/// <summary>Data from earlier sessions that is saved on this machine. Errors are only logged.</summary>
public static class PlayerPrefsManager
{
    const string FirstTimeKey = "isFirstTimeSession", PlayedGamesKey = "playedGamesList", SignInKey = "signInState";
    const int MaxPlayGamesListCount = 50;

    /// <summary>Whether nobody had played on this machine before the program started.</summary>
    [OutlivesSessions("Players who rejoin after a lost connection are still new.")]
    public static bool IsFirstTimeSession { get; private set; }

    /// <summary>Whether this world has been played on this machine before.</summary>
    public static bool IsReturningPlayer => SessionState.Get<PerSession>().IsReturningPlayer;

    /// <summary>Whether the player has returned to this world after creating an account.</summary>
    public static bool IsReturningAsSignedUp =>
        SessionState.Get<PerSession>() is { IsReturningPlayer: true, HasChangedFromTouristToRegistered: true };

    /// <summary>Called when the program starts.</summary>
    public static void EarlyInitialize()
    {
        if (Preferences.Has(FirstTimeKey))
            return;
        IsFirstTimeSession = true;
        Preferences.SetInt(FirstTimeKey, 1);
        Preferences.Save();
    }

    /// <summary>Called when the world and the player's account are known.</summary>
    /// <param name="profile">The id of the player's profile, below 1 for guests.</param>
    public static void Initialize(int world, int profile)
    {
        HandlePlayedGames(world);
        HandleSignInState(profile > 0);
        Preferences.Save();
    }

    static void HandlePlayedGames(int game)
    {
        var games = ReadPlayedGames();
        int last = games.LastIndexOf(game);
        if (last >= 0)
        {
            SessionState.Get<PerSession>().IsReturningPlayer = true;
            games.RemoveAt(last);
        }
        games.Add(game);
        if (games.Count > MaxPlayGamesListCount)
            games.RemoveRange(0, games.Count - MaxPlayGamesListCount);
        Preferences.SetString(PlayedGamesKey, JsonSerializer.Serialize(games));
    }

    static List<int> ReadPlayedGames()
    {
        try
        {
            return JsonSerializer.Deserialize<List<int>>(Preferences.GetString(PlayedGamesKey, "[]")) ?? [];
        }
        catch (JsonException exception)
        {
            Log.Warning($"Reset the list of played games, because it was invalid: {exception.Message}");
            return [];
        }
    }

    static void HandleSignInState(bool registered)
    {
        if (registered && Preferences.Has(SignInKey) && Preferences.GetInt(SignInKey) == 0)
            SessionState.Get<PerSession>().HasChangedFromTouristToRegistered = true;
        Preferences.SetInt(SignInKey, registered ? 1 : 0);
    }

    /// <summary>For tests: resets the state to that of a newly started program.</summary>
    internal static void Forget() => IsFirstTimeSession = false;

    sealed class PerSession
    {
        public bool IsReturningPlayer, HasChangedFromTouristToRegistered;
    }
}
