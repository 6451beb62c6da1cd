using System.Collections;
using System.Text;
using System.Text.Json;

namespace Pavuro.Client.Session;

/// <summary>Fetches the session data and starts the session.</summary>
public abstract partial class QBGameControllerBase
{
    /// <summary>The session package on the command line begins with it.</summary>
    public const string PackageMarker = "pavuroPackage:";

    const int PortForTestingTheAlternate = 10000;

    int reAuthTestTries = 3;
    FirstFrameUpdateActorReady? firstFrameUpdateActorReady;

    /// <summary>
    /// The program's command line. One argument contains the session package. The task may still be running when the client starts.
    /// </summary>
    [OutlivesSessions("The next session uses it, too.")]
    public static Task<string[]> LaunchArguments { get; set; } = Task.FromResult(Environment.GetCommandLineArgs());

    /// <summary>Whether developers enter the session data themselves, without a session service.</summary>
    public static bool UsingDevSessionData => PavuroSettings.ShowDebugLogin;

    /// <summary>How often the token can still be renewed.</summary>
    public static int ReAuthTries => Root.OrNull()?.reAuthTestTries ?? 0;

    public static void SetGameSessionData(GameSessionData session)
    {
        if (string.IsNullOrEmpty(session.language))
            session.language = TM.SystemLanguage;
        GameSessionData = session;
        TM.ExpectLanguage(session.language);
        PlayerPrefsManager.Initialize(session.planetID, session.profileID);
    }

    /// <summary>Fetches a new token and joins again. Returns false after too many attempts.</summary>
    public static bool TryReauth()
    {
        // Developers who enter the session data themselves have no address for new tokens.
        if (GameOrNull is null || GameSessionData is not { reauthURL.Length: > 0 } session
            || Root.OrNull() is not { } root || --root.reAuthTestTries < 0)
            return false;
        DisconnectIsOk = true;
        Game.Peer.Disconnect();
        AsyncWWWManager.WWWRequest(new GetRequest(session.reauthURL, root.OnReceivedSessionData,
            WWWRequestPriority.ExecuteIgnoreAllConstraints));
        return true;
    }

    /// <summary>Requests the session data from the address in the command line's session package.</summary>
    protected void InitStandAlone()
    {
        BrowserComm.EnableExternalCall = false;
        BrowserComm.EnableBrowserRequest = !UsingDevSessionData;
        if (UsingDevSessionData)
        {
            StartGame();
            return;
        }
        StartRoutine(FetchSession());
    }

    IEnumerator FetchSession()
    {
        while (!LaunchArguments.IsCompleted)
            yield return null;
        if (!LaunchArguments.IsCompletedSuccessfully)
        {
            ApplicationQuit(new QuitConnectionError(LaunchArguments.Exception?.InnerException?.Message));
        }
        else if (ReadPackage(LaunchArguments.Result) is { } address)
        {
            Log.Info($"Session package from {RedactedUrl.Of(address)}");
            AsyncWWWManager.WWWRequest(new GetRequest(address, OnReceivedSessionData, WWWRequestPriority.ExecuteIgnoreAllConstraints));
        }
        else
        {
            Log.Error("No launcher string!");
            // The host sends the command to the players, and its last characters are easily lost.
            ApplicationQuit(new QuitConnectionError(TM.N_("Your start command isn't complete. Copy all of it, up to the last character.")));
        }
    }

    /// <summary>The address in a session package, which may be split across several arguments. Null if there is none.</summary>
    internal static string? ReadPackage(IEnumerable<string> arguments)
    {
        string package = string.Concat(arguments.Select(argument => argument.Split(PackageMarker)).Where(parts => parts.Length == 2)
            .Select(parts => parts[1]));
        byte[] bytes = new byte[package.Length];
        if (!Convert.TryFromBase64String(package, bytes, out int length))
            return null;
        string address = Encoding.UTF8.GetString(bytes, 0, length);
        return Uri.TryCreate(address, UriKind.Absolute, out var uri)
            && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps) ? address : null;
    }

    /// <summary>Connects with the current session data. Ends any earlier session.</summary>
    protected virtual void StartGame()
    {
        DisconnectIsOk = false;
        StatsWrapper.Count("QBGameControllerStartGame", 1);
        EmbeddedPlayer.Initialize();
        if (RegionConfig.TestAlternatePort)
        {
            Log.Warning("Testing alternate port by setting port to invalid value");
            GameSessionData!.serverIP = GameSessionData.WithPort(GameSessionData.serverIP, PortForTestingTheAlternate);
        }
        GameOrNull?.Dispose();
        firstFrameUpdateActorReady?.Dispose();
        GameOrNull = new(RegionConfig.NetworkLoggingConfig, EmbeddedPlayer.GetCurrentSiteData());
        firstFrameUpdateActorReady = new(Game.QBPlayerContainer);
        if (Game.Join())
            return;
        Log.Error("Failed to connect");
        ApplicationQuit(new QuitConnectionError());
    }

    void OnReceivedSessionData(WebRequest request)
    {
        // The response may arrive after the session has ended.
        if (this == null || Present.HasQuit)
            return;
        if (request.Error.Length == 0 && ReadSessionData(request.Text) is { } session)
        {
            Log.Info($"WEBPARAMS: {session}");
            SetGameSessionData(session);
            if (LevelLoader.Offers(session.gameMode))
                StartGame();
            else
                ApplicationQuit(new QuitConnectionError(
                    TM.N_("Touch controls are only for playing. To build, start without them, with a keyboard and a mouse.")));
            return;
        }
        Log.Error("Couldn't get the session data");
        ApplicationQuit(new QuitConnectionError(request.Error.StartsWith("404", StringComparison.Ordinal)
            ? TM.N_("Your start command is no longer valid. Ask your host for a new one.")
            : null));
    }

    static GameSessionData? ReadSessionData(string json)
    {
        try
        {
            return JsonText.Read<GameSessionData>(json);
        }
        catch (JsonException)
        {
            // Don't log the text: it contains tokens.
            return null;
        }
    }
}
