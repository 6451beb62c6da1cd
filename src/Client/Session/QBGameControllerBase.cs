using Pavuro.Cubes;

namespace Pavuro.Client.Session;

/// <summary>
/// The client's root object: starts what the whole client shares, owns the session with the game server, drives every frame and
/// takes everything down again. Everybody reaches the session through its static members.
/// </summary>
public abstract partial class QBGameControllerBase : Component, IUpdatecontrollerSubscriberUpdate
{
    static QBGameControllerBase? instance;
    static Action<QBJoinState>? joinStateChanged;

    /// <summary>Told of each change of <see cref="JoinState"/>, and of the present state at once.</summary>
    public static event Action<QBJoinState>? OnJoinStateChanged
    {
        add
        {
            joinStateChanged += value;
            value?.Invoke(JoinState);
        }
        remove => joinStateChanged -= value;
    }

    /// <summary>Messages for the player, with what they tell under byte keys. Nobody keeps the values of a kill: they are used again.</summary>
    public static event Action<QBGameMsgType, IDictionary<byte, object?>>? OnReceivedGameMsg;

    /// <inheritdoc cref="OnReceivedGameMsg"/>
    public static event Action<NotificationType, IDictionary<byte, object?>>? OnReceivedNotification;

    /// <summary>The world has been built.</summary>
    public static event Action? OnPostGameInit;

    public static bool IsAlive => instance != null;

    /// <summary>The one in the scene; null without a game.</summary>
    public static QBGameControllerBase? Root => instance.OrNone();

    /// <summary>True from the first frame in the world.</summary>
    public static bool IsInitialized
    {
        get => SessionState.IsInWorld;
        set => SessionState.IsInWorld = value;
    }

    /// <summary>The player has come into the world and this is the first frame after it. Told once.</summary>
    public static event Action OnFirstFrameUpdateActorReady
    {
        add => Instance.firstFrameUpdateActorReady!.Callbacks += value;
        remove
        {
            if (instance.OrNone()?.firstFrameUpdateActorReady is { } waiting)
                waiting.Callbacks -= value;
        }
    }

    /// <summary>The connection is about to end, and is meant to.</summary>
    public static bool DisconnectIsOk { get; set; }

    /// <summary>The program is closing.</summary>
    public static bool Quitting { get; set; }

    public static bool SeekAdConsent { get; set; }

    /// <summary>The session with the game server. Null until the client knows where to play, like everything below that comes from it.</summary>
    public static QBNetworkGame Game { get; set; } = null!;

    public static QBNetworkGame.OperationRequests OperationRequests => Game?.OperationRequestSender!;

    /// <summary>Null before the client has joined.</summary>
    public static QBLocalPlayer LocalPlayer => Game?.LocalPlayer!;

    public static GameEventManager GameEventManager => Game?.GameEventManager!;

    /// <summary>Where, as whom and how this client plays. Null before it is known.</summary>
    public static GameSessionData? GameSessionData
    {
        get;
        set
        {
            field = value;
            SessionState.GameMode = value?.gameMode ?? QBGameMode.Play;
        }
    }

    public static QBGameMode GameMode => SessionState.GameMode;

    /// <summary>A guest plays.</summary>
    public static bool IsTouristSession => GameSessionData is not { profileID: >= 1 };

    public static BuildTarget BuildTarget => BuildTarget.StandAlone;

    public static QBJoinState JoinState
    {
        get => SessionState.JoinState;
        set
        {
            SessionState.JoinState = value;
            joinStateChanged?.Invoke(value);
        }
    }

    /// <summary>In the world and playing, be it that a builder tries his world out.</summary>
    public static bool IsPlaying => instance != null && SessionState.IsPlaying;

    /// <summary>What was fixed when the client was built.</summary>
    public static PavuroSettingsContainer PavuroSettings
    {
        get => PavuroSettingsContainer.Current;
        set => PavuroSettingsContainer.Current = value;
    }

    /// <summary>The place for streaming components that belong to nobody.</summary>
    public static StreamingAssetManager? StreamingAssetManager => StreamingAssetManager.Current;

    // The services below live as long as the controller.

    public static RegionConfig RegionConfig => Instance.RegionConfigManager.RegionConfig;

    /// <summary>Plays the world's sounds.</summary>
    public static AudioManager? AudioManager => instance.OrNone()?.audioManager;

    public static BrowserComm? BrowserComm => instance.OrNone()?.browserComm;

    public static LevelLoader LevelLoader => Instance.levelLoader;

    public static EmbeddedPlayerConfig EmbeddedPlayerConfig => Instance.EmbeddedPlayer;

    /// <summary>When the parts of the program were ready.</summary>
    public static LoadStats? LoadStats => instance.OrNone()?.loadStats;

    static QBGameControllerBase Instance => instance.OrNone() ?? throw new InvalidOperationException("There is no game controller.");

    /// <summary>The screens of edit mode, while they exist.</summary>
    public static IEditModeUI? EditModeUI { get; set; }

    /// <summary>What cube models are drawn with.</summary>
    public static MaterialLoader? MaterialLoader => MaterialLoader.Current;

    public static void PostGameMsg(QBGameMsgType type, IDictionary<byte, object?> payload) => OnReceivedGameMsg?.Invoke(type, payload);

    public static void PostGameMsg(QBGameMsgType type, string text) => PostGameMsg(type, new Dictionary<byte, object?> { [GameMessages.Text] = text });

    public static void PostNotification(NotificationType type, IDictionary<byte, object?> payload) => OnReceivedNotification?.Invoke(type, payload);

    internal static void PostGameInit() => OnPostGameInit?.Invoke();

    /// <summary>Which clients a server still talks to.</summary>
    public readonly record struct VersionData(int Version, int MinVersion)
    {
        /// <summary>Whether a client is too old.</summary>
        public bool ForceUpdate(int clientVersion) => clientVersion < MinVersion;

        public override string ToString() => $"version {Version}. minVersion {MinVersion}.";
    }
}
