using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>
/// The session with the game server. It connects, joins, holds the data of the game and its players, and is updated every frame. Modules
/// store their own data here, and access it by extension properties such as Game.World.
/// </summary>
[OnlyInSessions("QBGameControllerBase.GameOrNull")]
public sealed partial class QBNetworkGame : ModuleStore, IPeerListener, IDisposable
{
    const string AppName = "QBGameServer";

    /// <summary>In ms. After this time without data, the server counts as disconnected.</summary>
    const int DisconnectTimeout = 20000;

    /// <summary>Offsets from UTC in hours.</summary>
    static readonly Dictionary<Region, float> timeZoneMap = new()
    {
        [Region.dev] = 2, [Region.test] = 2, [Region.friends] = -5.5f, [Region.brazil] = -3, [Region.www] = 2.5f,
    };

    readonly NetworkLoggingConfig networkLoggingConfig;
    readonly MessageDispatcher messages = new();
    readonly StatusChangedHandling statusChangedHandling;
    double prevServiceCallTime = double.NegativeInfinity;
    float? hoursFromUtc;

    public QBNetworkGame(NetworkLoggingConfig networkLoggingConfig, EmbeddedSiteConfigData embeddedSiteConfigData)
    {
        this.networkLoggingConfig = networkLoggingConfig;
        EmbeddedSiteConfigData = embeddedSiteConfigData;
        JoinUIUpdater.Reset();
        QBGameControllerBase.JoinState = QBJoinState.Joining;
        Peer = new NetworkPeer(this)
        {
            ConnectTimeout = ConnectTimeout, DisconnectTimeout = DisconnectTimeout,
            DebugOut = networkLoggingConfig.UntilConnectedDebugLevel,
        };
        ServerTime.Clock = () => Peer.ServerTimeInMilliSeconds;
        statusChangedHandling = new(this);
        OperationRequestSender = new(this);
        NetworkGameStateListener.OnGameStateChanged += OnGameStateChanged;
        RegisterHandlers();
    }

    /// <summary>Seconds between updates of the connection. Tests that join a hundred times set less.</summary>
    [OutlivesSessions("Tests set it once for all sessions.")]
    internal static double ServiceCallInterval { get; set; } = 0.07;

    /// <summary>How long to wait for a port to respond, in ms. Tests with closed ports set less.</summary>
    [OutlivesSessions("Tests set it once for all sessions.")]
    internal static int ConnectTimeout { get; set; } = 3000;

    /// <summary>Used if the first port can't be reached. Tests set one that is free on their machine.</summary>
    [OutlivesSessions("Tests set it once for all sessions.")]
    internal static int AlternateUdpPort { get; set; } = 27000;

    public NetworkPeer Peer { get; }

    /// <summary>Permissions of the website that embeds the game.</summary>
    public EmbeddedSiteConfigData EmbeddedSiteConfigData { get; }

    public QBConnState ConnState { get; internal set; }

    public OperationRequests OperationRequestSender { get; }

    /// <summary>The state and remaining time of the round.</summary>
    public QBNetworkGameStateListener NetworkGameStateListener { get; } = new();

    public bool IsRoundRunning => NetworkGameStateListener.CurrentGameState == QBGameStateType.Round;

    /// <summary>Whether the players are waiting for the next round.</summary>
    public bool IsRoundOver => NetworkGameStateListener.CurrentGameState == QBGameStateType.RoundEnded;

    public GameEventManager GameEventManager { get; } = new();

    public QBPlayerContainer QBPlayerContainer { get; } = new();

    /// <summary>All players in the world. <see cref="QBPlayerContainer"/> finds them by actor number.</summary>
    public IReadOnlyList<QBPlayer> Players => QBPlayerContainer.Values;

    public QBLocalPlayer LocalPlayer => QBPlayerContainer.LocalPlayer;

    public bool IsPlaying => QBGameControllerBase.IsPlaying;

    /// <summary>Hours from UTC to the local time of the server, which worlds with real time show.</summary>
    public float TimeZone => hoursFromUtc ?? timeZoneMap[Region];

    /// <summary>Replaces the server's address, to test poor networks.</summary>
    [OutlivesSessions("Set before joining.")]
    public static Func<string, string>? Detour { get; set; }

    /// <summary>Starts connecting. Returns false if the address is invalid.</summary>
    public bool Join()
    {
        string address = QBGameControllerBase.GameSessionData!.serverIP;
        address = Detour?.Invoke(address) ?? address;
        ConnState = QBConnState.Connecting;
        Log.Info($"QBGameControllerBase.GameSessionData.serverIP: {address}");
        return Peer.Connect(address, AppName);
    }

    public void Update()
    {
        try
        {
            UpdateInternal();
        }
        catch (Exception exception)
        {
            Log.Error($"Exception in update loop: {exception}");
        }
    }

    /// <summary>
    /// Receives and sends, at limited intervals. While the player waits for the world or an upload, it does so every frame.
    /// </summary>
    public void Service()
    {
        if (Time.Real - prevServiceCallTime < ServiceCallInterval && SessionState.JoinState == QBJoinState.Playing
            && !DataUploadManager.IsUploading)
            return;
        Peer.Service();
        prevServiceCallTime = Time.Real;
    }

    /// <summary>Closes the connection and stops updating. Another session may follow.</summary>
    public void Dispose()
    {
        sessionLocatorPing?.Dispose();
        GameStateController?.Dispose();
        Peer.Dispose();
    }

    /// <summary>
    /// Subscribes to an event that no module handles, for temporary screens. If a callback subscribes twice, it is called twice.
    /// </summary>
    public void SubscribeToEvent<T>(Action<T> callback) where T : IEvent => messages.Subscribe(callback);

    public void UnSubscribeToEvent<T>(Action<T> callback) where T : IEvent => messages.Unsubscribe(callback);

    void IPeerListener.DebugReturn(DebugLevel level, string message)
    {
        if (level == DebugLevel.Error)
            Log.Error(message);
        else if (level == DebugLevel.Warning)
            Log.Warning(message);
        else
            Log.Info(message);
    }

    void IPeerListener.OnStatusChanged(StatusCode statusCode) => statusChangedHandling.OnStatusChanged(statusCode);

    void IPeerListener.OnOperationResponse(byte operationCode, short returnCode, MessageBody parameters)
    {
        messages.OnOperationResponse(operationCode, returnCode, parameters);
        OperationRequestSender.TryRemovePendingOperation((QBOperationCodes)operationCode);
    }

    void IPeerListener.OnEvent(byte code, MessageBody parameters) => messages.OnEvent(code, parameters);

    void RegisterHandlers()
    {
        messages.OnAnswer<JoinGame, JoinAnswer>(OnJoinAnswer);
        messages.OnAnswer<UploadBytes>(answer => DataUploadManager.OnUploadBytes(answer.ReturnCode));
        messages.On<SyncronizePinged>(_ => OperationRequestSender.SyncronizePing());
        messages.On<ServerFailed>(failure => QBGameControllerBase.PostGameMsg(QBGameMsgType.Warning, $"Server error: {failure.Text}"));
        messages.On<PropertiesChanged>(change =>
        {
            foreach (var (key, value) in change.Properties)
                Log.Info($"{key}: {value}");
        });
        messages.On<GameStateChanged>(change =>
            NetworkGameStateListener.ChangeState(change.State, change.Start, change.Duration, fromSnapshot: false));
        RegisterSetupEvents();
        RegisterPlayerEvents();
        foreach (var module in QBGameControllerBase.PresentModules)
            module.Register(messages);
    }

    void UpdateInternal()
    {
        Service();
        foreach (var module in QBGameControllerBase.PresentModules)
            module.Update();
        NetworkGameStateListener.Update();
    }

    void OnGameStateChanged()
    {
        var state = NetworkGameStateListener.CurrentGameState;
        foreach (var module in QBGameControllerBase.PresentModules.Reverse())
            module.OnRound(state);
        GameEventManager.GameState.NotifyGameStateType(state);
    }
}
