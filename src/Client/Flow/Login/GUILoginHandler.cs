using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>
/// Developers say themselves where and as whom they play; no session service is asked. Only a server on this machine that was started for
/// it believes them.
/// </summary>
public sealed class GUILoginHandler : Component
{
    public const string Scene = "Login";

    const string ProfileKey = "Dev_profileId_standalone", ServerKey = "Dev_serverip", WorldKey = "Dev_planetId",
        CacheKey = "cachingEnabled";

    // The scene names these.

    /// <summary>With its port.</summary>
    public InputField? Server { get; set; }

    /// <summary>The number of an account; below 1 for a guest.</summary>
    public InputField? Profile { get; set; }

    /// <summary>A world's number.</summary>
    public InputField? World { get; set; }

    /// <summary>All streamed files are fetched afresh.</summary>
    public Toggle? DisableCache { get; set; }

    public void Play()
    {
        if (!int.TryParse(Profile!.Value, out int profile) || !int.TryParse(World!.Value, out int world))
            return;
        Preferences.SetString(ServerKey, Server!.Value);
        Preferences.SetString(ProfileKey, Profile.Value);
        Preferences.SetString(WorldKey, World.Value);
        Preferences.SetInt(CacheKey, DisableCache!.Value ? 0 : 1);
        Preferences.Save();
        if (DisableCache.Value)
        {
            Log.Warning("Cache disabled.");
            PavuroSettingsContainer.Current.InvalidateStreamingAssetsCache();
        }
        Start(Server.Value, profile, world);
    }

    /// <summary>The account's number stands for its token.</summary>
    internal static void Start(string server, int profile, int world)
    {
        var session = new GameSessionData { serverIP = server, profileID = profile, planetID = world, token = $"{profile}",
            language = "en_US", referrer = "gsm" };
        // In these words are no tokens.
        Log.Info($"GameSessionData: {session}");
        QBGameControllerBase.SetGameSessionData(session);
        Scenes.Load(GameLoader.GameBaseScene);
    }

    protected override void Start()
    {
        Interface.KeysChoose = true;
        Server!.Value = Preferences.GetString(ServerKey, ExhibitLogin.Server);
        Profile!.Value = Preferences.GetString(ProfileKey, "-1");
        World!.Value = Preferences.GetString(WorldKey, "1");
        DisableCache!.Value = Preferences.GetInt(CacheKey) < 1;
    }
}

/// <summary>Where anybody may try the game, one button leads into it, as a guest.</summary>
public sealed class ExhibitLogin : Component
{
    public const string Scene = "Exhibit", Server = "127.0.0.1:5055";

    /// <summary>Of the server on this machine.</summary>
    public const int Port = 5055;

    const int Island = 1;

    public void Play() => GUILoginHandler.Start(Server, 0, Island);

    protected override void Start() => Interface.KeysChoose = true;
}
