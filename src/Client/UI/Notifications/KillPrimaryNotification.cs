namespace Pavuro.Client.UI;

/// <summary>Shows a kill that earned a reward. The template contains the reward.</summary>
public sealed class KillPrimaryNotification : Notification
{
    public required NotificationFade Fader { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.Low;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        Fader.Activate();
    }
}
