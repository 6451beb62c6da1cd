using Pavuro.Client.Session;

namespace Pavuro.Client.Progression;

/// <summary>Fetches the account's level, once a session.</summary>
public static class LevelingManager
{
    static Action? initialized;

    /// <summary>Told once, as soon as the level is known.</summary>
    public static event Action OnLevelingInitialized
    {
        add => initialized += value;
        remove => initialized -= value;
    }

    public static bool IsInitialized { get; private set; }

    /// <summary>Asks for the level, in the first frame in the world.</summary>
    public static void Initialize(int profileId) =>
        AsyncWWWManager.WWWRequest(new GetRequest($"{Urls.InitialData}{profileId}", OnInitialData, WWWRequestPriority.WaitUntilSyncronizingIsDone));

    public static void Destroy()
    {
        AsyncWWWManager.UnsubscribeWWWRequest(OnInitialData);
        IsInitialized = false;
        initialized = null;
    }

    static void OnInitialData(WebRequest request)
    {
        if (request.Error.Length > 0)
        {
            Log.Warning("The player's level can't be had.");
            return;
        }
        QBGameControllerBase.LocalPlayer.InitializeLeveling(JsonText.Read<InitialLevelData>(request.Text));
        IsInitialized = true;
        var waiting = initialized;
        initialized = null;
        waiting?.Invoke();
    }
}
