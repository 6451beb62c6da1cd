using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>
/// The session with the game server: connects, joins, holds what belongs to the game and the players, and takes its part in every
/// frame. A concern has a file of its own each, and registers what it wants to hear with <see cref="eventHandling"/> and
/// <see cref="operationResponseHandling"/>.
/// </summary>
public sealed partial class QBNetworkGame : IPeerListener
{
    const string appName = "QBGameServer";

    /// <summary>Seconds between two looks at the connection.</summary>
    const double serviceCallInterval = 0.07;

    readonly EventHandling eventHandling;
    readonly OperationResponseHandling operationResponseHandling;
    double prevServiceCallTime = double.NegativeInfinity;

    public QBNetworkGame()
    {
        QBGameControllerBase.JoinState = QBJoinState.Joining;
        Peer = new NetworkPeer(this) { DisconnectTimeout = 20000 };
        ServerClock = () => Peer.ServerTimeInMilliSeconds;
        eventHandling = new();
        operationResponseHandling = new();
        OperationRequestSender = new(Peer);
    }

    public NetworkPeer Peer { get; }

    public QBConnState ConnState { get; internal set; }

    public OperationRequests OperationRequestSender { get; }

    public QBItemBusinessLogic ItemBusinessLogic { get; } = new();

    public GameEventManager GameEventManager { get; } = new();

    public TransformNetworkManager TransformNetworkManager { get; } = new();

    public RuntimeVariableNetworkManager RuntimeVariableNetworkManager { get; } = new();

    public QBTeamManager TeamManager { get; } = new();

    public GameStatCounterManager GameStatCounterManager { get; } = new();

    public LevelRewardsManager LevelRewardsManager { get; } = new();

    public QBPlayerContainer QBPlayerContainer { get; } = new();

    /// <summary>Null before the client has joined, like all that follows.</summary>
    public QBLocalPlayer LocalPlayer => QBPlayerContainer.LocalPlayer;

    public WorldNetwork World { get; private set; } = null!;

    public QBWorldObjectClientManagerNetwork WorldObjectClientManager => World?.WorldObjectClientManager!;

    public QBGameCoinManager GameCoinManager { get; private set; } = null!;

    public QBLocalObjectController PlayerController { get; private set; } = null!;

    public QBMaterialRepository MaterialRepository { get; private set; } = null!;

    public PlayerRepository PlayerRepository { get; private set; } = null!;

    public ShopRepository ShopRepository { get; private set; } = null!;

    public GameTierShopRepository GameTierShopRepository { get; private set; } = null!;

    public AvatarRepository AvatarShopRepository { get; private set; } = null!;

    public FriendList Friends { get; private set; } = null!;

    public QBGameModeChangeNotifier GameStateController { get; private set; } = null!;

    public WinningConditionManagerClient WinningConditionManager { get; private set; } = null!;

    /// <summary>The world's logic, from the moment in which the server sends the world.</summary>
    public LogicObjectManagerClient LogicObjectManager { get; private set; } = null!;

    /// <summary>The answers to purchases: return code and what the server tells about it.</summary>
    public event Action<int, IDictionary<byte, object?>>? PurchaseProductResponseHandler;

    /// <summary>The service's front page.</summary>
    public string PavuroMainpageURL { get; private set; } = "";

    public bool IsPlaying => QBGameControllerBase.IsPlaying;

    /// <summary>Starts connecting; false when the address can't be one.</summary>
    public bool Join()
    {
        ConnState = QBConnState.Connecting;
        return Peer.Connect(QBGameControllerBase.GameSessionData!.serverIP, appName);
    }

    /// <summary>Once a frame.</summary>
    public void Update() => Service();

    /// <summary>Receives and sends, but not more often than is worth it.</summary>
    public void Service()
    {
        if (Time.Real - prevServiceCallTime < serviceCallInterval)
            return;
        Peer.Service();
        prevServiceCallTime = Time.Real;
    }

    public void SubscribeToEvent(QBEventCodes code, Action<EventData> callback) => eventHandling.SubscribeToEvent(code, callback);

    public void UnSubscribeToEvent(QBEventCodes code, Action<EventData> callback) => eventHandling.UnSubscribeToEvent(code, callback);

    public void OnPurchaseProductResponse(int returnCode, IDictionary<byte, object?> parameters) =>
        PurchaseProductResponseHandler?.Invoke(returnCode, parameters);

    void IPeerListener.DebugReturn(DebugLevel level, string message)
    {
        if (level == DebugLevel.Error)
            Log.Error(message);
        else if (level == DebugLevel.Warning)
            Log.Warning(message);
        else
            Log.Info(message);
    }

    void IPeerListener.OnStatusChanged(StatusCode statusCode)
    {
    }

    void IPeerListener.OnOperationResponse(OperationResponse operationResponse) => operationResponseHandling.HandleOperationResponse(operationResponse);

    void IPeerListener.OnEvent(EventData eventData) => eventHandling.OnEvent(eventData);
}
