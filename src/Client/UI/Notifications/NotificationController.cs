using Pavuro.Client.Session;
using Pavuro.Client.Social;

namespace Pavuro.Client.UI;

/// <summary>
/// Short notices for the player. Anybody posts them here, at any time; the server's come this way too, as long as there is a component
/// of this kind.
/// </summary>
public sealed class NotificationController : Component
{
    /// <summary>Seconds for which an answer to a friend request is shown.</summary>
    const int AnswerLifetime = 5;

    /// <summary>By profile: whoever asks again and again is announced once.</summary>
    static readonly HashSet<int> incomingPlayerFriendRequests = [];

    public static NotificationsManager? NotificationsManager => NotificationsManager.ActiveInstance;

    /// <summary>A text, shown as it is, with a picture or the usual one.</summary>
    /// <param name="lifetime">In seconds.</param>
    public static void PushNotification(string text, Sprite? image, int lifetime)
    {
        var data = new ParameterTable { [NotificationKey.Text] = text, [NotificationKey.Image] = image };
        PushNotification(NotificationType.ModalNotification, data, (NotificationLifetime)lifetime);
    }

    public static void PushNotification(NotificationType type, NotificationLifetime lifetime) => PushNotification(type, new ParameterTable(), lifetime);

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
        switch (type)
        {
            case NotificationType.FriendRequest:
                ReceivedFriendsRequest(data);
                break;
            case NotificationType.FriendRequestAccepted:
                FriendRequestAccepted(data);
                break;
            default:
                RememberPlayer(data);
                Show(type, data);
                break;
        }
    }

    /// <summary>The newest request, unless that player was announced before.</summary>
    public static void ReceivedFriendsRequest(IDictionary<byte, object?> data)
    {
        if (QBGameControllerBase.Game.Friends.Pending.Values.LastOrDefault() is not { Status: FriendStatus.Pending } request
            || QBGameControllerBase.JoinState != QBJoinState.Playing || !incomingPlayerFriendRequests.Add(request.ProfileID))
            return;
        data[NotificationKey.FriendId] = request.FriendID;
        Show(NotificationType.FriendRequest, data);
    }

    public static void FriendRequestAccepted(IDictionary<byte, object?> data)
    {
        if (data[NotificationKey.Subject] is Friend friend && QBGameControllerBase.Game.QBPlayerContainer.TryGetPlayerByProfileId(friend.ProfileID, out var player))
            PushNotification(player.UserProfileData.UserName + TM._(" accepted your friend request!"), null, AnswerLifetime);
    }

    /// <summary>Whom it is about may be gone when its turn comes.</summary>
    static void RememberPlayer(IDictionary<byte, object?> data)
    {
        if (data.TryGetValue(NotificationKey.Actor, out object? actor) && actor is int number && QBGameControllerBase.Game.QBPlayerContainer.TryGetValue(number, out var player))
            data[NotificationKey.Subject] = player;
    }

    protected override void OnCreate() => QBGameControllerBase.OnReceivedNotification += OnNotificationReceived;

    protected override void OnDestroy() => QBGameControllerBase.OnReceivedNotification -= OnNotificationReceived;

    static void Show(NotificationType type, IDictionary<byte, object?> data)
    {
        if (NotificationsManager.OrNone() is { } manager)
            manager.InstantiateNotification(type, ParameterTable.Of(data));
        else
            Log.Info($"Nobody sees the notice {type}: {string.Join(", ", data.Values)}");
    }
}
