using Pavuro.Network;

namespace Pavuro.Client.Session;

/// <summary>
/// The session with the game server. So far only its clock, its requests and what the foundations listen to; connecting, joining
/// and the messages belong here too and are being built in this folder.
/// </summary>
public sealed partial class QBNetworkGame(NetworkPeer peer)
{
    static int serverTimeInMilliseconds, lastFrameServerTimeUpdate = -1;

    /// <summary>The answers to purchases: return code and what the server tells about it.</summary>
    public event Action<int, IDictionary<byte, object?>>? PurchaseProductResponseHandler;

    public NetworkPeer Peer { get; } = peer;

    public OperationRequests OperationRequestSender { get; } = new(peer);

    public QBPlayerContainer QBPlayerContainer { get; } = new();

    /// <summary>Known once the client has joined.</summary>
    public QBLocalPlayer? LocalPlayer { get; set; }

    /// <summary>The service's front page.</summary>
    public string PavuroMainpageURL { get; set; } = "";

    public void OnPurchaseProductResponse(int returnCode, IDictionary<byte, object?> parameters) =>
        PurchaseProductResponseHandler?.Invoke(returnCode, parameters);

    /// <summary>Where the server's time is read: the peer, once there is one. Without a server this machine's own clock serves.</summary>
    public static Func<int> ServerClock { get; set; } = static () => Time.Ticks;

    /// <summary>Wraps around. Read once a frame, so that everybody in a frame sees the same.</summary>
    public static int ServerTimeInMilliSeconds
    {
        get
        {
            if (lastFrameServerTimeUpdate != Time.Frame)
            {
                lastFrameServerTimeUpdate = Time.Frame;
                serverTimeInMilliseconds = ServerClock();
            }
            return serverTimeInMilliseconds;
        }
    }
}
