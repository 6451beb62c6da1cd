using System.Collections;
using Pavuro.Client.Cameras;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Flow;

/// <summary>Shows how far the player has come on the way into the world, and fades when he is there.</summary>
public sealed class JoiningScreen : Component
{
    const float FadeSeconds = 0.25f, SecondsToSettle = 2;

    /// <summary>How quickly the bar follows, in parts of what is left a second.</summary>
    const float Pace = 6;

    /// <summary>What has to be reached for the bar to stand where and to say what; the last that was reached counts.</summary>
    static readonly (Func<bool> IsReached, float Share, string Text)[] stations =
    [
        (() => true, 0.06f, TM.N_("Looking for the game")),
        // It may be down for a minute, and whoever waits shall know that he doesn't have to do anything.
        (() => AsyncWWWManager.IsInTrouble, 0.06f, TM.N_("The server isn't answering yet. Still trying …")),
        (() => QBGameControllerBase.GameOrNone is not null, 0.16f, TM.N_("Connecting")),
        (() => QBGameControllerBase.GameOrNone is { ConnState: QBConnState.Joining or QBConnState.Joined }, 0.32f,
            TM.N_("Joining the game")),
        (() => QBGameControllerBase.JoinState == QBJoinState.LoadGUI, 0.5f, TM.N_("Opening the doors")),
        (() => QBGameControllerBase.GameOrNone?.Find<LogicObjectManager>() is not null, 0.7f, TM.N_("Building the world")),
        (() => QBGameControllerBase.WOCMOrNone is { RootGroup: not null }, 0.9f, TM.N_("Nearly there")),
        (() => QBGameControllerBase.JoinState == QBJoinState.Playing, 1, TM.N_("Welcome!")),
    ];

    float shown;
    int frames;

    /// <summary>Grows from the left of its parent.</summary>
    public required Rect Bar { get; set; }

    public required Text Message { get; set; }

    /// <summary>What the connection has just told.</summary>
    public required Text Status { get; set; }

    public required CanvasGroup Group { get; set; }

    protected override void Start() => QBGameControllerBase.OnReceivedGameMsg += OnGameMessageReceived;

    protected override void OnEnable() => Camera.AreCovered = true;

    protected override void OnDisable() => Camera.AreCovered = false;

    protected override void OnDestroy() => QBGameControllerBase.OnReceivedGameMsg -= OnGameMessageReceived;

    /// <summary>The first seconds in the world still fetch and compile a lot.</summary>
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
        // In the first frame in the world cameras and screens still take their places.
        if (++frames == 1)
            return;
        if (frames == 2)
        {
            // All that was needed to get here, while no picture is late for it.
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            Graphics.PrepareAll();
        }
        // Once he sees the world, nothing holds him up.
        if (Camera.AreCovered && Graphics.IsPreparing)
            return;
        if (Camera.AreCovered)
            MainCameraManager.Instance.OrNone()?.RehearseWorld();
        Camera.AreCovered = false;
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
