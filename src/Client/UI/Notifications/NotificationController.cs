using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>
/// Short notices for the player. Anybody posts them here, at any time: what comes before there are screens waits for them. The server's
/// come this way too, as long as there is a component of this kind.
/// </summary>
public sealed class NotificationController : Component
{
    public static NotificationsManager? NotificationsManager => NotificationsManager.ActiveInstance;

    /// <summary>The player has something to read at the moment.</summary>
    public static bool IsShowing =>
        NotificationsManager.OrNone() is { } manager && Array.Exists(manager.NotificationAreas, static area => area.IsShowing);

    /// <summary>A text, shown as it is, with a picture or the usual one.</summary>
    /// <param name="lifetime">In seconds.</param>
    public static void PushNotification(string text, Sprite? image, int lifetime)
    {
        var data = new ParameterTable { [NotificationKey.Text] = text, [NotificationKey.Image] = image };
        PushNotification(NotificationType.ModalNotification, data, (NotificationLifetime)lifetime);
    }

    /// <summary>The answer to what the player has just done. What is told of others gives way to it.</summary>
    /// <inheritdoc cref="PushNotification(string, Sprite, int)"/>
    public static void Answer(string text, Sprite? image, int lifetime) => PushNotification(NotificationType.ModalNotification,
        new ParameterTable { [NotificationKey.Text] = text, [NotificationKey.Image] = image, [NotificationKey.ShowNow] = true },
        (NotificationLifetime)lifetime);

    public static void PushNotification(NotificationType type, NotificationLifetime lifetime) =>
        PushNotification(type, new ParameterTable(), lifetime);

    public static void PushNotification(NotificationType type, IDictionary<byte, object?> data, NotificationLifetime lifetime)
    {
        data[NotificationKey.Lifetime] = (int)lifetime;
        Show(type, data);
    }

    /// <summary>Tells the player what to do.</summary>
    public static void PushNoticationInstruction(string instruction, NotificationLifetime lifetime) =>
        PushNotification(NotificationType.FirstTimeXPRewarded, new ParameterTable { [NotificationKey.Text] = instruction }, lifetime);

    /// <summary>What the server has told, and what friends do.</summary>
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

    /// <summary>An area sees to what is received of this kind, in place of showing it as it comes.</summary>
    public static void On(NotificationType type, Action<IDictionary<byte, object?>> handler) =>
        SessionState.Get<Handlers>()[type] = handler;

    /// <summary>Whom it is about may be gone when its turn comes.</summary>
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

    /// <summary>Who builds has the screens of both modes, and hears everything once.</summary>
    void Receive(NotificationType type, IDictionary<byte, object?> data)
    {
        if (SessionState.Find<NotificationController>() == this)
            OnNotificationReceived(type, data);
    }

    internal static void Show(NotificationType type, IDictionary<byte, object?> data)
    {
        if (NotificationsManager.OrNone() is { } manager)
            manager.InstantiateNotification(type, ParameterTable.Of(data));
        else
            SessionState.Get<EarlyNotices>().Enqueue((type, ParameterTable.Of(data)));
    }

    sealed class Handlers : Dictionary<NotificationType, Action<IDictionary<byte, object?>>>;
}

/// <summary>What was posted while nobody could show it.</summary>
sealed class EarlyNotices : Queue<(NotificationType Type, ParameterTable Data)>;
