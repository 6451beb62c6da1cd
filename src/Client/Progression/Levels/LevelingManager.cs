using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Fetches the account's level, once a session.</summary>
public static class LevelingManager
{
    /// <summary>Told once, as soon as the level is known.</summary>
    public static ref Listeners<Action> OnLevelingInitialized => ref Present.Waiting;

    public static bool IsInitialized => Present.IsInitialized;

    static Kept Present => SessionState.Get<Kept>();

    /// <summary>Told once: at once if the level is known.</summary>
    public static void WhenReady(Action reader)
    {
        if (IsInitialized)
            reader();
        else
            OnLevelingInitialized += reader;
    }

    /// <summary>Asks for the level, in the first frame in the world.</summary>
    public static void Initialize(int profileId) =>
        AsyncWWWManager.WWWRequest(new GetRequest($"{Urls.InitialData}{profileId}", OnInitialData,
            WWWRequestPriority.WaitUntilSyncronizingIsDone));

    static void OnInitialData(WebRequest request)
    {
        if (request.Error.Length > 0)
        {
            Log.Warning("The player's level can't be had.");
            return;
        }
        var data = JsonText.ReadInAnyCase<InitialLevelData>(request.Text);
        BadgeManager.Initialize(data.BadgeUrlData);
        QBGameControllerBase.LocalPlayer.InitializeLeveling(data);
        Present.IsInitialized = true;
        var waiting = Present.Waiting;
        Present.Waiting = default;
        waiting.All?.Invoke();
    }

    sealed class Kept
    {
        public bool IsInitialized;
        public Listeners<Action> Waiting;
    }
}
