using Pavuro.Client.GameModes;

namespace Pavuro.Spare;

/// <summary>Announces a new best time, and fades out.</summary>
public sealed class BestFlagTimeNotification : FadedNotification
{
    public required Text TimeText { get; set; }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        TimeText.Value = data.Get<string>(NotificationKey.Text);
    }
}
