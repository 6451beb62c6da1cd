using Pavuro.Cubes;

namespace Pavuro.Client.Session;

/// <summary>
/// The client's root object. It starts shared services, owns the session with the game server, updates every frame and cleans up. All code
/// accesses the session through its static members.
/// </summary>
public abstract partial class QBGameControllerBase : Component, IUpdatecontrollerSubscriberUpdate
{
    /// <summary>Raised for each change of <see cref="JoinState"/>. New subscribers immediately receive the current state.</summary>
    public static event Action<QBJoinState>? OnJoinStateChanged
    {
        add
        {
            Present.JoinStateChanged += value;
            value?.Invoke(JoinState);
        }
        remove => Present.JoinStateChanged -= value;
    }

    /// <summary>Messages for the player, with their values under byte keys. Don't store the values of a kill: they are reused.</summary>
    public static ref Listeners<Action<QBGameMsgType, IDictionary<byte, object?>>> OnReceivedGameMsg => ref Present.GameMsgReceived;

    /// <inheritdoc cref="OnReceivedGameMsg"/>
    public static ref Listeners<Action<NotificationType, IDictionary<byte, object?>>> OnReceivedNotification =>
        ref Present.NotificationReceived;

    /// <summary>The world has been built.</summary>
    public static ref Listeners<Action> OnPostGameInit => ref Present.GameInitialized;

    public static bool IsAlive => Root != null;

    /// <summary>The controller in the scene; null without a game.</summary>
    public static QBGameControllerBase? Root => SessionState.Find<QBGameControllerBase>().OrNull();

    /// <summary>True from the first frame in the world.</summary>
    public static bool IsInitialized
    {
        get => SessionState.IsInWorld;
        set => SessionState.IsInWorld = value;
    }

    /// <summary>Raised once, in the first frame after the player has entered the world.</summary>
    public static event Action OnFirstFrameUpdateActorReady
    {
        add => Instance.firstFrameUpdateActorReady!.Callbacks += value;
        remove
        {
            if (Root.OrNull()?.firstFrameUpdateActorReady is { } waiting)
                waiting.Callbacks -= value;
        }
    }

    /// <summary>Whether an upcoming disconnection is intended.</summary>
    public static bool DisconnectIsOk
    {
        get => Present.DisconnectIsOk;
        set => Present.DisconnectIsOk = value;
    }

    public static bool Quitting => Loop.Quitting;

    /// <summary>The session with the game server. Code that may run without a session uses <see cref="GameOrNull"/>.</summary>
    public static QBNetworkGame Game => GameOrNull ?? throw new InvalidOperationException("There is no session with a game server.");

    /// <summary>Null until the client knows which server to join, and after the session.</summary>
    public static QBNetworkGame? GameOrNull
    {
        get => SessionState.Find<QBNetworkGame>();
        set => SessionState.Set(value);
    }

    public static QBNetworkGame.OperationRequests OperationRequests => Game.OperationRequestSender;

    public static QBLocalPlayer LocalPlayer => Game.LocalPlayer;

    /// <summary>Null before the client has joined.</summary>
    public static QBLocalPlayer? LocalPlayerOrNull => GameOrNull?.QBPlayerContainer.LocalPlayerOrNull;

    public static GameEventManager GameEventManager => Game.GameEventManager;

    /// <summary>The server, account and mode of this session. Null until they are known.</summary>
    public static GameSessionData? GameSessionData
    {
        get => Present.GameSessionData;
        set
        {
            Present.GameSessionData = value;
            SessionState.GameMode = value?.gameMode ?? QBGameMode.Play;
        }
    }

    public static QBGameMode GameMode => SessionState.GameMode;

    /// <summary>Whether the player is a guest.</summary>
    public static bool IsTouristSession => GameSessionData is not { profileID: >= 1 };

    public static BuildTarget BuildTarget => BuildTarget.StandAlone;

    public static QBJoinState JoinState
    {
        get => SessionState.JoinState;
        set
        {
            SessionState.JoinState = value;
            Present.JoinStateChanged?.Invoke(value);
        }
    }

    /// <summary>Whether the player is in the world and playing. Includes playtests.</summary>
    public static bool IsPlaying => IsAlive && SessionState.IsPlaying;

    /// <summary>Settings that were fixed when the client was built.</summary>
    public static PavuroSettingsContainer PavuroSettings
    {
        get => PavuroSettingsContainer.Current;
        set => PavuroSettingsContainer.Current = value;
    }

    /// <summary>Holds streaming components that belong to no single object.</summary>
    public static StreamingAssetManager? StreamingAssetManager => StreamingAssetManager.Current;

    // The services below live as long as the controller.

    public static RegionConfig RegionConfig => Instance.RegionConfigManager.RegionConfig;

    /// <summary>Plays the world's sounds.</summary>
    public static AudioManager? AudioManager => Root.OrNull()?.audioManager;

    public static BrowserComm? BrowserComm => Root.OrNull()?.browserComm;

    public static LevelLoader LevelLoader => Instance.levelLoader;

    public static EmbeddedPlayerConfig EmbeddedPlayerConfig => Instance.EmbeddedPlayer;

    /// <summary>When each part of the program was ready.</summary>
    public static LoadStats? LoadStats => Root.OrNull()?.loadStats;

    static QBGameControllerBase Instance => Root.OrNull() ?? throw new InvalidOperationException("There is no game controller.");

    /// <summary>The materials of cube models.</summary>
    public static MaterialLoader? MaterialLoader => MaterialLoader.Current;

    static PerSession Present => SessionState.Get<PerSession>();

    public static void PostGameMsg(QBGameMsgType type, IDictionary<byte, object?> payload) =>
        Present.GameMsgReceived.All?.Invoke(type, payload);

    public static void PostGameMsg(QBGameMsgType type, string text) =>
        PostGameMsg(type, new Dictionary<byte, object?> { [GameMessages.Text] = text });

    public static void PostNotification(NotificationType type, IDictionary<byte, object?> payload) =>
        Present.NotificationReceived.All?.Invoke(type, payload);

    internal static void PostGameInit() => Present.GameInitialized.All?.Invoke();

    /// <summary>The client versions that a server supports.</summary>
    public readonly record struct VersionData(int Version, int MinVersion)
    {
        /// <summary>Whether a client is too old.</summary>
        public bool ForceUpdate(int clientVersion) => clientVersion < MinVersion;

        public override string ToString() => $"version {Version}. minVersion {MinVersion}.";
    }

    sealed class PerSession
    {
        public Action<QBJoinState>? JoinStateChanged;
        public Listeners<Action<QBGameMsgType, IDictionary<byte, object?>>> GameMsgReceived;
        public Listeners<Action<NotificationType, IDictionary<byte, object?>>> NotificationReceived;
        public Listeners<Action> GameInitialized;
        public GameSessionData? GameSessionData;
        public bool DisconnectIsOk, HasQuit;
    }
}
