using Pavuro.Cubes;

namespace Pavuro.Client.Session;

/// <summary>
/// The client's root object: starts what the whole client shares, owns the session with the game server, drives every frame and
/// takes everything down again. Everybody reaches the session through its static members.
/// </summary>
public abstract partial class QBGameControllerBase : Component, IUpdatecontrollerSubscriberUpdate
{
    /// <summary>Told of each change of <see cref="JoinState"/>, and of the present state at once.</summary>
    public static event Action<QBJoinState>? OnJoinStateChanged
    {
        add
        {
            Present.JoinStateChanged += value;
            value?.Invoke(JoinState);
        }
        remove => Present.JoinStateChanged -= value;
    }

    /// <summary>
    /// Messages for the player, with what they tell under byte keys. Nobody keeps the values of a kill: they are used again.
    /// </summary>
    public static ref Listeners<Action<QBGameMsgType, IDictionary<byte, object?>>> OnReceivedGameMsg => ref Present.GameMsgReceived;

    /// <inheritdoc cref="OnReceivedGameMsg"/>
    public static ref Listeners<Action<NotificationType, IDictionary<byte, object?>>> OnReceivedNotification =>
        ref Present.NotificationReceived;

    /// <summary>The world has been built.</summary>
    public static ref Listeners<Action> OnPostGameInit => ref Present.GameInitialized;

    public static bool IsAlive => Root != null;

    /// <summary>The one in the scene; null without a game.</summary>
    public static QBGameControllerBase? Root => SessionState.Find<QBGameControllerBase>().OrNone();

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
            if (Root.OrNone()?.firstFrameUpdateActorReady is { } waiting)
                waiting.Callbacks -= value;
        }
    }

    /// <summary>The connection is about to end, and is meant to.</summary>
    public static bool DisconnectIsOk
    {
        get => Present.DisconnectIsOk;
        set => Present.DisconnectIsOk = value;
    }

    /// <summary>The program is closing.</summary>
    public static bool Quitting => Loop.Quitting;

    /// <summary>The session with the game server. Whoever may be called without one takes <see cref="GameOrNone"/>.</summary>
    public static QBNetworkGame Game => GameOrNone ?? throw new InvalidOperationException("There is no session with a game server.");

    /// <summary>Null until the client knows where to play, and after the session.</summary>
    public static QBNetworkGame? GameOrNone
    {
        get => SessionState.Find<QBNetworkGame>();
        set => SessionState.Set(value);
    }

    public static QBNetworkGame.OperationRequests OperationRequests => Game.OperationRequestSender;

    public static QBLocalPlayer LocalPlayer => Game.LocalPlayer;

    /// <summary>Null before the client has joined.</summary>
    public static QBLocalPlayer? LocalPlayerOrNone => GameOrNone?.QBPlayerContainer.LocalPlayerOrNone;

    public static GameEventManager GameEventManager => Game.GameEventManager;

    /// <summary>Where, as whom and how this client plays. Null before it is known.</summary>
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

    /// <summary>A guest plays.</summary>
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

    /// <summary>In the world and playing, be it that a builder tries his world out.</summary>
    public static bool IsPlaying => IsAlive && SessionState.IsPlaying;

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
    public static AudioManager? AudioManager => Root.OrNone()?.audioManager;

    public static BrowserComm? BrowserComm => Root.OrNone()?.browserComm;

    public static LevelLoader LevelLoader => Instance.levelLoader;

    public static EmbeddedPlayerConfig EmbeddedPlayerConfig => Instance.EmbeddedPlayer;

    /// <summary>When the parts of the program were ready.</summary>
    public static LoadStats? LoadStats => Root.OrNone()?.loadStats;

    static QBGameControllerBase Instance => Root.OrNone() ?? throw new InvalidOperationException("There is no game controller.");

    /// <summary>What cube models are drawn with.</summary>
    public static MaterialLoader? MaterialLoader => MaterialLoader.Current;

    static Kept Present => SessionState.Get<Kept>();

    public static void PostGameMsg(QBGameMsgType type, IDictionary<byte, object?> payload) =>
        Present.GameMsgReceived.All?.Invoke(type, payload);

    public static void PostGameMsg(QBGameMsgType type, string text) =>
        PostGameMsg(type, new Dictionary<byte, object?> { [GameMessages.Text] = text });

    public static void PostNotification(NotificationType type, IDictionary<byte, object?> payload) =>
        Present.NotificationReceived.All?.Invoke(type, payload);

    internal static void PostGameInit() => Present.GameInitialized.All?.Invoke();

    /// <summary>Which clients a server still talks to.</summary>
    public readonly record struct VersionData(int Version, int MinVersion)
    {
        /// <summary>Whether a client is too old.</summary>
        public bool ForceUpdate(int clientVersion) => clientVersion < MinVersion;

        public override string ToString() => $"version {Version}. minVersion {MinVersion}.";
    }

    sealed class Kept
    {
        public Action<QBJoinState>? JoinStateChanged;
        public Listeners<Action<QBGameMsgType, IDictionary<byte, object?>>> GameMsgReceived;
        public Listeners<Action<NotificationType, IDictionary<byte, object?>>> NotificationReceived;
        public Listeners<Action> GameInitialized;
        public GameSessionData? GameSessionData;
        public bool DisconnectIsOk, HasQuit;
    }
}
