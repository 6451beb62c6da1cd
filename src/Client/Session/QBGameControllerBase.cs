namespace Pavuro.Client.Session;

/// <summary>
/// The client's root object. So far only what the foundations ask of it; starting up, the frame's phases and teardown belong here
/// too and are being built in this folder.
/// </summary>
public abstract class QBGameControllerBase : Component
{
    static QBGameControllerBase? instance;
    static QBJoinState joinState;
    static bool quitHasBeenCalled;

    /// <summary>Told of each change of <see cref="JoinState"/>.</summary>
    public static event Action<QBJoinState>? OnJoinStateChanged;

    /// <summary>Messages for the player, with what they tell under byte keys.</summary>
    public static event Action<QBGameMsgType, IDictionary<byte, object?>>? OnReceivedGameMsg;

    public static bool IsAlive => instance != null;

    /// <summary>The session with the game server, once there is one.</summary>
    public static QBNetworkGame? Game { get; set; }

    public static QBNetworkGame.OperationRequests? OperationRequests => Game?.OperationRequestSender;

    public static QBLocalPlayer? LocalPlayer => Game?.LocalPlayer;

    public static GameSessionData? GameSessionData { get; set; }

    public static QBGameMode GameMode => GameSessionData?.gameMode ?? QBGameMode.Play;

    /// <summary>A guest plays.</summary>
    public static bool IsTouristSession => GameSessionData is not { profileID: >= 1 };

    public static QBJoinState JoinState
    {
        get => joinState;
        set
        {
            joinState = value;
            OnJoinStateChanged?.Invoke(value);
        }
    }

    public static PavuroSettingsContainer PavuroSettings { get; set; } = new();

    /// <summary>The place for streaming components that belong to nobody.</summary>
    public static StreamingAssetManager? StreamingAssetManager { get; set; }

    /// <summary>The screens of play mode, while they exist.</summary>
    public static IPlayModeUI? PlayModeUI { get; set; }

    /// <summary>What cube models are drawn with.</summary>
    public static MaterialLoader? MaterialLoader { get; set; }

    public static void PostGameMsg(QBGameMsgType type, string text) => PostGameMsg(type, new Dictionary<byte, object?> { [5] = text });

    public static void PostGameMsg(QBGameMsgType type, IDictionary<byte, object?> payload) => OnReceivedGameMsg?.Invoke(type, payload);

    /// <summary>The one road out of a session. Open requests get a few seconds to finish, then the program ends whatever they do.</summary>
    public static void ApplicationQuit(QuitBaseCallback? quitCallback)
    {
        Log.Info("Application quit");
        if (quitHasBeenCalled)
            return;
        quitHasBeenCalled = true;
        AsyncWWWManager.ShutDown(() =>
        {
            quitCallback?.OnQuit();
            Loop.Quit();
        });
    }

    protected override void OnCreate()
    {
        instance = this;
        quitHasBeenCalled = false;
    }

    protected override void Update() => AsyncWWWManager.Update();

    protected override void OnDestroy()
    {
        if (ReferenceEquals(instance, this))
            instance = null;
    }
}
