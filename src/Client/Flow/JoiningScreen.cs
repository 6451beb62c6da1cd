using System.Collections;
using Pavuro.Client.Cameras;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Flow;

/// <summary>Shows the progress of joining, and fades out when the player is in the world.</summary>
public sealed class JoiningScreen : Component
{
    const float FadeSeconds = 0.25f, SecondsToSettle = 2;

    /// <summary>How fast the bar moves, relative to the remaining distance per second.</summary>
    const float Pace = 6;

    /// <summary>Conditions, each with the bar's position and text. The last one that is fulfilled counts.</summary>
    static readonly (Func<bool> IsReached, float Share, string Text)[] stations =
    [
        (() => true, 0.06f, TM.N_("Looking for the game")),
        // The server may be down for a minute, and players should know that they only have to wait.
        (() => AsyncWWWManager.IsInTrouble, 0.06f, TM.N_("The server isn't answering yet. Still trying …")),
        (() => QBGameControllerBase.GameOrNull is not null, 0.16f, TM.N_("Connecting")),
        (() => QBGameControllerBase.GameOrNull is { ConnState: QBConnState.Joining or QBConnState.Joined }, 0.32f,
            TM.N_("Joining the game")),
        (() => QBGameControllerBase.JoinState == QBJoinState.LoadGUI, 0.5f, TM.N_("Opening the doors")),
        (() => QBGameControllerBase.GameOrNull?.Find<LogicObjectManager>() is not null, 0.7f, TM.N_("Building the world")),
        (() => QBGameControllerBase.WOCMOrNull is { RootGroup: not null }, 0.9f, TM.N_("Nearly there")),
        (() => QBGameControllerBase.JoinState == QBJoinState.Playing, 1, TM.N_("Welcome!")),
    ];

    float shown;
    int frames;

    /// <summary>Grows from the left edge of its parent.</summary>
    public required Rect Bar { get; set; }

    public required Text Message { get; set; }

    /// <summary>The latest message about the connection.</summary>
    public required Text Status { get; set; }

    public required CanvasGroup Group { get; set; }

    protected override void Start() => QBGameControllerBase.OnReceivedGameMsg += OnGameMessageReceived;

    protected override void OnEnable() => Camera.IsScreenCovered = true;

    protected override void OnDisable() => Camera.IsScreenCovered = false;

    protected override void OnDestroy() => QBGameControllerBase.OnReceivedGameMsg -= OnGameMessageReceived;

    /// <summary>Waits first, because a lot is still loaded and compiled in the first seconds in the world.</summary>
    static IEnumerator TidyUp()
    {
        yield return Wait.Seconds(SecondsToSettle);
        while (Graphics.IsPreparing)
            yield return null;
        Memory.GiveBack();
    }

    protected override void Update()
    {
        var (_, share, text) = Array.FindLast(stations, static station => station.IsReached());
        Message.Value = TM._(text);
        shown = share < 1 ? shown + (share - shown) * (1 - MathF.Exp(-Pace * Time.RealDelta)) : 1;
        Bar.Anchor = Anchor.Fill with { Max = new(shown, 1) };
        if (share < 1)
            return;
        // In the first frame in the world, cameras and screens are still being set up.
        if (++frames == 1)
            return;
        if (frames == 2)
        {
            // Frees the memory used for joining now, while no frame can be late.
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            Graphics.PrepareAll();
        }
        // Once the world is visible, nothing may delay the player.
        if (Camera.IsScreenCovered && Graphics.IsPreparing)
            return;
        if (Camera.IsScreenCovered)
            MainCameraManager.Instance.OrNull()?.RehearseWorld();
        Camera.IsScreenCovered = false;
        Group.BlocksPointer = false;
        Group.Alpha -= Time.RealDelta / FadeSeconds;
        if (Group.Alpha > 0)
            return;
        Object.Destroy();
        RoutineHost.Start(TidyUp());
    }

    void OnGameMessageReceived(QBGameMsgType type, IDictionary<byte, object?> message)
    {
        if (type == QBGameMsgType.JoinFlowStatus)
            Status.Value = ((string)message[GameMessages.Text]!).Trim();
    }
}
