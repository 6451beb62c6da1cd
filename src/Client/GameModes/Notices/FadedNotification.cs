/*
 * Starts the fade on each Initialize and closes when it finishes, so subclasses that override
 * Initialize or OnCreate must call the base method.
 */
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Closes as soon as it has faded out.</summary>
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
