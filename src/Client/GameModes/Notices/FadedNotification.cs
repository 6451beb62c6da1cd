using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Closes as soon as it has faded out.</summary>
public abstract class FadedNotification : Notification
{
    public required NotificationFade Fader { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.High;

    /// <summary>True between two rounds. The last one may have ended while the notification waited for another one.</summary>
    protected static bool IsRoundOver =>
        QBGameControllerBase.Game.NetworkGameStateListener.CurrentGameState == QBGameStateType.RoundEnded;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        Fader.Activate();
    }

    protected override void OnCreate() => Fader.OnFinished += Close;
}
