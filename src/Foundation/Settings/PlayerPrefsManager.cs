using System.Text.Json;

namespace Pavuro.Foundation;

/// <summary>What this machine remembers of earlier sessions. Trouble with it costs a line in the log and nothing else.</summary>
public static class PlayerPrefsManager
{
    const string FirstTimeKey = "isFirstTimeSession", PlayedGamesKey = "playedGamesList", SignInKey = "signInState";
    const int MaxPlayGamesListCount = 50;

    /// <summary>Nobody had played on this machine when the program began.</summary>
    [OutlivesSessions("Who returns to the game after a lost connection is still new.")]
    public static bool IsFirstTimeSession { get; private set; }

    /// <summary>This world was played on this machine before.</summary>
    public static bool IsReturningPlayer => SessionState.Get<Kept>().IsReturningPlayer;

    /// <summary>Back in a world, and no longer as a guest.</summary>
    public static bool IsReturningAsSignedUp =>
        SessionState.Get<Kept>() is { IsReturningPlayer: true, HasChangedFromTouristToRegistered: true };

    /// <summary>When the program starts.</summary>
    public static void EarlyInitialize()
    {
        if (Preferences.Has(FirstTimeKey))
            return;
        IsFirstTimeSession = true;
        Preferences.SetInt(FirstTimeKey, 1);
        Preferences.Save();
    }

    /// <summary>When it is known who plays what.</summary>
    /// <param name="profile">Below 1 for a guest.</param>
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
            SessionState.Get<Kept>().IsReturningPlayer = true;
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
            Log.Warning($"The list of played games starts afresh: {exception.Message}");
            return [];
        }
    }

    static void HandleSignInState(bool registered)
    {
        if (registered && Preferences.Has(SignInKey) && Preferences.GetInt(SignInKey) == 0)
            SessionState.Get<Kept>().HasChangedFromTouristToRegistered = true;
        Preferences.SetInt(SignInKey, registered ? 1 : 0);
    }

    /// <summary>As in a program that has just started.</summary>
    internal static void Forget() => IsFirstTimeSession = false;

    sealed class Kept
    {
        public bool IsReturningPlayer, HasChangedFromTouristToRegistered;
    }
}
