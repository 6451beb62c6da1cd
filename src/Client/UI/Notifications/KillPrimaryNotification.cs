namespace Pavuro.Client.UI;

/// <summary>A kill that counts: the template says what it brings.</summary>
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
