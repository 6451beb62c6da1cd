namespace Pavuro.Client.Session;

/// <summary>
/// Developers say themselves where and as whom they play; no session service is asked. Only a server on this machine that was started for
/// it believes them.
/// </summary>
public sealed class GUILoginHandler : Component
{
    public const string Scene = "Login";

    const string ProfileKey = "Dev_profileId_standalone", ServerKey = "Dev_serverip", WorldKey = "Dev_planetId",
        CacheKey = "cachingEnabled", TargetKey = "serverIndex";

    /// <summary>Worlds for trying things out, and who plays there.</summary>
    static readonly (string Name, int World, int Profile)[] worlds = [("WOTest", 48887, 1), ("Default", 48888, 13)];

    /// <summary>A <see cref="DevServerTarget"/>.</summary>
    public required Dropdown ServerDropdown { get; set; }

    /// <summary>Accounts; the digits of the chosen text are its number.</summary>
    public required Dropdown ProfileDropdown { get; set; }

    public required Dropdown WorldDropdown { get; set; }

    /// <summary>With its port.</summary>
    public required InputField Server { get; set; }

    /// <summary>The number of an account; below 1 for a guest.</summary>
    public required InputField Profile { get; set; }

    /// <summary>A world's number.</summary>
    public required InputField World { get; set; }

    /// <summary>All streamed files are fetched afresh.</summary>
    public required Toggle DisableCache { get; set; }

    /// <summary>As if the client lay within somebody else's page.</summary>
    public required Toggle Embedded { get; set; }

    /// <summary>Both are hidden: only play is offered.</summary>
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
    /// Those of the developers and the testers are named in PAVURO_DEV_SERVER and PAVURO_TEST_SERVER; where there are none, this machine
    /// stands for them.
    /// </summary>
    public static string GetIPFromDevServerTarget(DevServerTarget target)
    {
        return target switch
        {
            DevServerTarget.Dev => Read("PAVURO_DEV_SERVER"),
            DevServerTarget.Test => Read("PAVURO_TEST_SERVER"),
            DevServerTarget.Local => ExhibitLogin.Server,
            _ => "",
        };

        static string Read(string name) =>
            Environment.GetEnvironmentVariable(name) is { Length: > 0 } host ? $"{host}:{ExhibitLogin.Port}" : ExhibitLogin.Server;
    }

    /// <summary>The account's number stands for its token.</summary>
    internal static void Start(string server, int profile, int world, QBGameMode mode = QBGameMode.Play, bool embedded = false)
    {
        var session = new GameSessionData { serverIP = server, profileID = profile, planetID = world, token = $"{profile}", gameMode = mode,
            language = "en_US", referrer = "gsm", embedded = embedded };
        // In these words are no tokens.
        Log.Info($"GameSessionData: {session}");
        QBGameControllerBase.SetGameSessionData(session);
        Scenes.Load(GameLoader.GameBaseScene);
    }

    protected override void Start()
    {
        Interface.KeysChoose = true;
        ServerDropdown.Options = [.. Enum.GetNames<DevServerTarget>()];
        ServerDropdown.Changed += ChooseServer;
        ProfileDropdown.Changed += option => Profile.Value = string.Concat(ProfileDropdown.Options[option].Where(char.IsAsciiDigit));
        // Before he chooses, the fields keep what he wrote last time.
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

/// <summary>Which server developers play on.</summary>
public enum DevServerTarget
{
    Dev,
    Test,
    Local,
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
