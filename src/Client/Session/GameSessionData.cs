namespace Pavuro.Client.Session;

/// <summary>
/// The server, account and mode of this session: the session service's response, with these names as JSON keys. Tokens and URLs in it give
/// access to the player's account, so never log them.
/// </summary>
public sealed class GameSessionData
{
    /// <summary>"host:port" of the game server.</summary>
    public string serverIP = "";

    /// <summary>Below 1 for a guest.</summary>
    public int profileID = -1;

    /// <summary>The id of the world.</summary>
    public int planetID = -1;

    public QBGameMode gameMode = QBGameMode.Play;

    /// <summary>Language and region, like "en_US". If the service doesn't name one, that of the player's system.</summary>
    public string language = "";

    public bool embedded;

    public string token = "";

    public string newToken = "newProfileTokenNotSet";

    public string newPlanetName = "game-server-test";

    public string pingURL = "", disconnectURL = "", reauthURL = "";

    public string gameRewardURL = "", gameRewardDataURL = "", gamePublishedURL = "";

    /// <summary>Web pages for the player's browser.</summary>
    public string purchaseGoldURL = "", loginURL = "", signupURL = "", idleURL = "", disconnectedURL = "", playerProfileURL = "",
        eliteUpgradeURL = "";

    public string region = "RegionNotDefined";

    /// <summary>The account at the statistics service. Empty if this session has none of its own.</summary>
    public string ezKey = "";

    public string referrer = "";

    public bool detailedStats;

    public GameSessionData()
    {
    }

    /// <summary>Reads the fields of a login screen, which have the same names.</summary>
    public GameSessionData(IReadOnlyDictionary<string, object> login)
    {
        serverIP = (string)login["serverIP"];
        profileID = (int)login["profileID"];
        planetID = (int)login["planetID"];
        gameMode = (QBGameMode)login["gameMode"];
        language = (string)login["language"];
        embedded = (bool)login["embedded"];
        token = (string)login["token"];
        newToken = (string)login.GetValueOrDefault("newToken", newToken);
        newPlanetName = (string)login.GetValueOrDefault("newPlanetName", newPlanetName);
        if (gameMode == QBGameMode.CharacterEditor)
            planetID = -1;
    }

    /// <summary>Whether this client may open pages of the website.</summary>
    public static bool GetIsRedirectAllowed() => true;

    /// <summary>The same server with another port.</summary>
    public static string WithPort(string address, int port) => $"{address[..(address.LastIndexOf(':') + 1)]}{port}";

    public override string ToString() =>
        $"serverIP {serverIP}. profileID {profileID}. planetID {planetID}. gameMode {gameMode}. language {language}. embedded {embedded}.";
}
