using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Goes as soon as it has faded.</summary>
public abstract class FadedNotification : Notification
{
    public required NotificationFade Fader { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.High;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        Fader.Activate();
    }

    protected override void OnCreate() => Fader.OnFinished += Close;
}
