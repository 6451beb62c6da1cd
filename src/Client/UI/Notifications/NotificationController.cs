using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>
/// Shows short notifications to the player. They can be posted at any time, even before there are screens. While a component of this type
/// exists, it also shows the server's notifications.
/// </summary>
public sealed class NotificationController : Component
{
    public static NotificationsManager? NotificationsManager => NotificationsManager.ActiveInstance;

    /// <summary>Whether a notification is visible.</summary>
    public static bool IsShowing =>
        NotificationsManager.OrNull() is { } manager && Array.Exists(manager.NotificationAreas, static area => area.IsShowing);

    /// <summary>Shows a text without translating it, with the given icon or the default one.</summary>
    /// <param name="lifetime">In seconds.</param>
    public static void PushNotification(string text, Sprite? image, int lifetime)
    {
        var data = new ParameterTable { [NotificationKey.Text] = text, [NotificationKey.Image] = image };
        PushNotification(NotificationType.ModalNotification, data, (NotificationLifetime)lifetime);
    }

    /// <summary>Shows the result of the player's own action, before any notifications about others.</summary>
    /// <inheritdoc cref="PushNotification(string, Sprite, int)"/>
    public static void Answer(string text, Sprite? image, int lifetime) => PushNotification(NotificationType.ModalNotification,
        new ParameterTable { [NotificationKey.Text] = text, [NotificationKey.Image] = image, [NotificationKey.ShowNow] = true },
        (NotificationLifetime)lifetime);

    /// <summary>Removes a text that is no longer true. Otherwise it could reappear when a window that hides it closes.</summary>
    public static void Withdraw(string text)
    {
        foreach (var area in NotificationsManager.OrNull()?.NotificationAreas ?? [])
            area.Withdraw(text);
    }

    /// <summary>Removes an offer that the player has already accepted elsewhere.</summary>
    public static void Withdraw(NotificationType type)
    {
        foreach (var area in NotificationsManager.OrNull()?.NotificationAreas ?? [])
            area.Withdraw(type);
    }

    public static void PushNotification(NotificationType type, NotificationLifetime lifetime) =>
        PushNotification(type, new ParameterTable(), lifetime);

    public static void PushNotification(NotificationType type, IDictionary<byte, object?> data, NotificationLifetime lifetime)
    {
        data[NotificationKey.Lifetime] = (int)lifetime;
        Show(type, data);
    }

    /// <summary>Shows an instruction to the player.</summary>
    public static void PushNoticationInstruction(string instruction, NotificationLifetime lifetime) =>
        PushNotification(NotificationType.FirstTimeXPRewarded, new ParameterTable { [NotificationKey.Text] = instruction }, lifetime);

    /// <summary>Handles notifications from the server and about friends.</summary>
    public static void OnNotificationReceived(NotificationType type, IDictionary<byte, object?> data)
    {
        if (SessionState.Get<Handlers>().TryGetValue(type, out var handle))
        {
            handle(data);
            return;
        }
        RememberPlayer(data);
        Show(type, data);
    }

    /// <summary>Registers a handler that processes notifications of this type instead of showing them immediately.</summary>
    public static void On(NotificationType type, Action<IDictionary<byte, object?>> handler) =>
        SessionState.Get<Handlers>()[type] = handler;

    /// <summary>Stores the player that a notification is about, because they may have left by the time it is shown.</summary>
    static void RememberPlayer(IDictionary<byte, object?> data)
    {
        if (data.TryGetValue(NotificationKey.Actor, out object? actor) && actor is int number
            && QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(number, out var player))
            data[NotificationKey.Subject] = player;
    }

    protected override void OnCreate()
    {
        SessionState.Set(this);
        QBGameControllerBase.OnReceivedNotification += Receive;
    }

    protected override void OnDestroy() => QBGameControllerBase.OnReceivedNotification -= Receive;

    /// <summary>In edit mode, the screens of both modes exist, but each notification must be shown only once.</summary>
    void Receive(NotificationType type, IDictionary<byte, object?> data)
    {
        if (SessionState.Find<NotificationController>() == this)
            OnNotificationReceived(type, data);
    }

    internal static void Show(NotificationType type, IDictionary<byte, object?> data)
    {
        if (NotificationsManager.OrNull() is { } manager)
            manager.InstantiateNotification(type, ParameterTable.Of(data));
        // Kills aren't worth showing later, and their tables are reused.
        else if (type != NotificationType.Kill)
            SessionState.Get<PendingNotifications>().Enqueue((type, ParameterTable.Of(data)));
    }

    sealed class Handlers : Dictionary<NotificationType, Action<IDictionary<byte, object?>>>;
}

/// <summary>Notifications that were posted before there were screens.</summary>
sealed class PendingNotifications : Queue<(NotificationType Type, ParameterTable Data)>;
