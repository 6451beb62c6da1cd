namespace Pavuro.Client.UI;

/// <summary>A kill that counts: the template says what it brings.</summary>
public sealed class KillPrimaryNotification : Notification
{
    // The template names these.

    public required NotificationFade Fader { get; set; }

    public AudioSource? Sound { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.Low;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        Fader.Activate();
        Sound.OrNone()?.Play();
    }
}
