/*
 * Reads the time left from the round's cube on each update and draws it as text and as a share of
 * the full duration. Until a cube is supplied, or while its reference yields no object, nothing is
 * drawn. The same reading drives the hurry-up events, through a set of seconds still to be
 * announced.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.GameModes;

/// <summary>Shows the remaining time of a round as a bar and as text.</summary>
public sealed class RoundTimer : Component
{
    readonly HashSet<int> timeNotifications = [];
    WorldObjectClientRefT<QBRoundCube>? roundCube;

    /// <summary>Raised a few times per round, when little time is left.</summary>
    public event Action<NotificationType, ParameterTable>? OnTimeNotificationSend;

    public required Text TimeLeftText { get; set; }

    public required ProgressBar ProgressBar { get; set; }

    public void Initialize(WorldObjectClientRefT<QBRoundCube> cube)
    {
        roundCube = cube;
        ResetOnRoundEnd();
        Update();
    }

    public void ResetOnRoundEnd() => timeNotifications.UnionWith(WinningConditionNotificationManager.HurryUpAt);

    protected override void Update()
    {
        if (roundCube?.WorldObjectClient is not { } cube)
            return;
        int left = cube.GetTimeLeft();
        TimeLeftText.Write(QBRoundCube.WriteTime(stackalloc char[WinningConditionControl.MaxTime], left));
        ProgressBar.Progress = (float)left / cube.DurationInMilliseconds;
        // Remove succeeds once per entry, so several frames within one second raise a single
        // event: 10999 down to 10000 all give 10.
        if (timeNotifications.Remove(left / 1000))
            OnTimeNotificationSend?.Invoke(NotificationType.HurryUp,
                new() { [NotificationKey.TimeStamp] = QBNetworkGame.ServerTimeInMilliSeconds, [NotificationKey.Amount] = left });
    }
}
