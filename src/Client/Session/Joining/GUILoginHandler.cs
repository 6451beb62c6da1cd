namespace Pavuro.Client.Session;

/// <summary>
/// A login screen for developers, who enter the server and account themselves. No session service is used. Only a server on this machine
/// that was started for this purpose accepts it.
/// </summary>
public sealed class GUILoginHandler : Component
{
    public const string Scene = "Login";

    const string ProfileKey = "Dev_profileId_standalone", ServerKey = "Dev_serverip", WorldKey = "Dev_planetId",
        CacheKey = "cachingEnabled", TargetKey = "serverIndex";

    /// <summary>Test worlds and the accounts that play there.</summary>
    static readonly (string Name, int World, int Profile)[] worlds = [("WOTest", 48887, 1), ("Default", 48888, 13)];

    /// <summary>A <see cref="DevServerTarget"/>.</summary>
    public required Dropdown ServerDropdown { get; set; }

    /// <summary>Accounts. The digits in the selected text are the account's id.</summary>
    public required Dropdown ProfileDropdown { get; set; }

    public required Dropdown WorldDropdown { get; set; }

    /// <summary>Includes the port.</summary>
    public required InputField Server { get; set; }

    /// <summary>The id of an account; below 1 for a guest.</summary>
    public required InputField Profile { get; set; }

    /// <summary>The id of a world.</summary>
    public required InputField World { get; set; }

    /// <summary>Downloads all streamed files again.</summary>
    public required Toggle DisableCache { get; set; }

    /// <summary>Simulates a client that is embedded in another website.</summary>
    public required Toggle Embedded { get; set; }

    /// <summary>Hidden, because this screen only offers play mode.</summary>
    public List<SceneObject> OtherModes { get; set; } = [];

    public void Play() => StartGame(QBGameMode.Play);

    public void StartGame(QBGameMode mode)
    {
        if (!int.TryParse(Profile.Value, out int profile) || !int.TryParse(World.Value, out int world))
            return;
        Preferences.SetString(ServerKey, Server.Value);
        Preferences.SetString(ProfileKey, Profile.Value);
        Preferences.SetString(WorldKey, World.Value);
        Preferences.SetInt(CacheKey, DisableCache.Value ? 0 : 1);
        Preferences.Save();
        if (DisableCache.Value)
        {
            Log.Warning("Cache disabled.");
            PavuroSettingsContainer.Current.InvalidateStreamingAssetsCache();
        }
        Start(Server.Value, profile, world, mode, Embedded.Value);
    }

    /// <summary>
    /// The servers for developers and testers are set in PAVURO_DEV_SERVER and PAVURO_TEST_SERVER. If unset, this machine is used.
    /// </summary>
    public static string GetIPFromDevServerTarget(DevServerTarget target)
    {
        return target switch
        {
            DevServerTarget.Dev => Read("PAVURO_DEV_SERVER"),
            DevServerTarget.Test => Read("PAVURO_TEST_SERVER"),
            DevServerTarget.Local => KioskLogin.Server,
            _ => "",
        };

        static string Read(string name) =>
            Environment.GetEnvironmentVariable(name) is { Length: > 0 } host ? $"{host}:{KioskLogin.Port}" : KioskLogin.Server;
    }

    /// <summary>Uses the account's id as its token.</summary>
    internal static void Start(string server, int profile, int world, QBGameMode mode = QBGameMode.Play, bool embedded = false)
    {
        var session = new GameSessionData { serverIP = server, profileID = profile, planetID = world, token = $"{profile}", gameMode = mode,
            language = "en_US", referrer = "gsm", embedded = embedded };
        // This text contains no tokens.
        Log.Info($"GameSessionData: {session}");
        QBGameControllerBase.SetGameSessionData(session);
        Scenes.Load(GameLoader.GameBaseScene);
    }

    protected override void Start()
    {
        Interface.KeyboardNavigation = true;
        ServerDropdown.Options = [.. Enum.GetNames<DevServerTarget>()];
        ServerDropdown.Changed += ChooseServer;
        ProfileDropdown.Changed += option => Profile.Value = string.Concat(ProfileDropdown.Options[option].Where(char.IsAsciiDigit));
        // The first option is empty, so the fields keep their saved values until a world is selected.
        WorldDropdown.Options = ["–", .. worlds.Select(static world => world.Name)];
        WorldDropdown.Changed += option =>
        {
            if (option > 0)
                (World.Value, Profile.Value) = ($"{worlds[option - 1].World}", $"{worlds[option - 1].Profile}");
        };
        ServerDropdown.Value = Preferences.GetInt(TargetKey);
        OtherModes.ForEach(static button => button.SetActive(false));
        Profile.Value = Preferences.GetString(ProfileKey, "-1");
        World.Value = Preferences.GetString(WorldKey, "1");
        DisableCache.Value = Preferences.GetInt(CacheKey) < 1;
    }

    void ChooseServer(int target)
    {
        Server.Value = GetIPFromDevServerTarget((DevServerTarget)target);
        Preferences.SetInt(TargetKey, target);
        Log.Info($"ServerIP {Server.Value}");
    }
}

/// <summary>The servers for developers.</summary>
public enum DevServerTarget
{
    Dev,
    Test,
    Local,
}

/// <summary>The login screen of public demos: one button starts the game as a guest.</summary>
public sealed class KioskLogin : Component
{
    public const string Scene = "Exhibit", Server = "127.0.0.1:5055";

    /// <summary>The port of the server on this machine.</summary>
    public const int Port = 5055;

    const int Island = 1;

    public void Play() => GUILoginHandler.Start(Server, 0, Island);

    protected override void Start() => Interface.KeyboardNavigation = true;
}
