namespace Pavuro.Client.UI;

/// <summary>Passes each notification to the first area that has a panel for it.</summary>
public sealed class NotificationsManager : Component
{
    /// <summary>The manager of the mode that was entered last, or null.</summary>
    public static NotificationsManager? ActiveInstance => SessionState.Find<NotificationsManager>().OrNull();

    /// <summary>In the order in which they are checked. Set by the scene.</summary>
    public NotificationArea[] NotificationAreas { get; set; } = [];

    public void InstantiateNotification(NotificationType type, ParameterTable data)
    {
        foreach (var area in NotificationAreas)
        {
            if (!area.CanInstantiateNotificationType(type))
                continue;
            area.InstantiateNotification(type, data);
            return;
        }
        Log.Warning($"Could not find a notification area who could instantiate notification of type {type}");
    }

    protected override void OnEnable() => SessionState.Set(this);

    /// <summary>The areas have created their panels by now.</summary>
    protected override void Start()
    {
        while (SessionState.Get<PendingNotifications>().TryDequeue(out var notice))
            InstantiateNotification(notice.Type, notice.Data);
    }
}
