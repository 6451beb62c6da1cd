using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The screens of each mode, and the navigation between them.</summary>
public sealed class FlowModule : GameModule
{
    /// <summary>In seconds. Players who are idle for longer would miss a notification.</summary>
    const int MaxIdleTime = 60;

    readonly ServerTimeoutMonitor silence = new();
    ModeControllerBase? modeController;

    /// <summary>Whether the world has been published again, and the player hasn't been notified yet.</summary>
    bool isRepublished;

    /// <summary>Null before the client has joined.</summary>
    public AwayMonitor? AwayMonitor { get; private set; }

    public override void Register(MessageDispatcher messages) => messages.On<WorldRepublished>(_ => isRepublished = true);

    public override void OnJoined(JoinAnswer answer)
    {
        (AwayMonitor, isRepublished) = (new(QBGameControllerBase.GameMode), false);
        MuteToggleExecute.Restore();
    }

    public override void OnEntered()
    {
        modeController.OrNull()?.Initialize();
        Assets.ReadSounds();
    }

    public override void Update()
    {
        if (QBGameControllerBase.JoinState != QBJoinState.Playing)
            return;
        AwayMonitor!.Update();
        if (isRepublished && AwayMonitor.IdleSeconds < MaxIdleTime)
        {
            isRepublished = false;
            NotificationController.PushNotification(TM._("There's a new version of this game. Leave and come back to play it."), null, 8);
        }
        silence.Update(QBGameControllerBase.Game.Peer.IdleMilliseconds);
    }

    public override void OnQuit() => (QBGameControllerBase.PlayModeUI as Component).OrNull()?.Object.SetActive(false);

    /// <summary>Sets the root of the current mode's screens, or null if they were removed.</summary>
    internal static void Register(ModeControllerBase? controller)
    {
        if (!QBGameControllerBase.IsAlive)
            return;
        QBGameControllerBase.GetModule<FlowModule>().modeController = controller;
        // The screens may be created again while the game runs.
        if (QBGameControllerBase.IsInitialized)
            controller.OrNull()?.Initialize();
    }
}
