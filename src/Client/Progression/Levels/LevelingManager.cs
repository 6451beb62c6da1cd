using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Loads the account's level, once per session.</summary>
public static class LevelingManager
{
    /// <summary>Called once, when the level is known.</summary>
    public static ref Listeners<Action> OnLevelingInitialized => ref Present.Waiting;

    public static bool IsInitialized => Present.IsInitialized;

    static PerSession Present => SessionState.Get<PerSession>();

    /// <summary>Calls back once, immediately if the level is already known.</summary>
    public static void WhenReady(Action reader)
    {
        if (IsInitialized)
            reader();
        else
            OnLevelingInitialized += reader;
    }

    /// <summary>Requests the level, in the first frame in the world.</summary>
    public static void Initialize(int profileId) =>
        AsyncWWWManager.WWWRequest(new GetRequest($"{Urls.InitialData}{profileId}", OnInitialData,
            WWWRequestPriority.WaitUntilSyncronizingIsDone));

    static void OnInitialData(WebRequest request)
    {
        if (request.Error.Length > 0)
        {
            Log.Warning("Couldn't load the player's level.");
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

    sealed class PerSession
    {
        public bool IsInitialized;
        public Listeners<Action> Waiting;
    }
}
