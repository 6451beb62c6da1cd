using System.Text.Json;

namespace Pavuro.Foundation;

/// <summary>What this machine remembers of earlier sessions. Trouble with it costs a line in the log and nothing else.</summary>
public static class PlayerPrefsManager
{
    const string FirstTimeKey = "isFirstTimeSession", PlayedGamesKey = "playedGamesList", SignInKey = "signInState";
    const int MaxPlayGamesListCount = 50;

    static bool playerHasChangedFromTouristToRegistered;

    /// <summary>Nobody has played on this machine before.</summary>
    public static bool IsFirstTimeSession { get; private set; }

    /// <summary>This world was played on this machine before.</summary>
    public static bool IsReturningPlayer { get; private set; }

    /// <summary>Back in a world, and no longer as a guest.</summary>
    public static bool IsReturningAsSignedUp => playerHasChangedFromTouristToRegistered && IsReturningPlayer;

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
            IsReturningPlayer = true;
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
            playerHasChangedFromTouristToRegistered = true;
        Preferences.SetInt(SignInKey, registered ? 1 : 0);
    }

    /// <summary>As in a program that has just started.</summary>
    internal static void Forget() => IsFirstTimeSession = IsReturningPlayer = playerHasChangedFromTouristToRegistered = false;
}
