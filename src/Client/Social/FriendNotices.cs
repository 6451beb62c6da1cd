using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Social;

/// <summary>Notifications about friendships.</summary>
public static class FriendNotices
{
    /// <summary>Seconds for which a response to a friend request is shown.</summary>
    const int AnswerLifetime = 5;

    /// <summary>By profile, so that repeated requests of a player are only announced once.</summary>
    sealed class Announced : HashSet<int>;

    extension(NotificationController)
    {
        /// <summary>Shows the latest request, unless another one of the same player was already announced.</summary>
        public static void ReceivedFriendsRequest(IDictionary<byte, object?> data)
        {
            if (QBGameControllerBase.Game.Friends.Pending.Values.LastOrDefault() is not { Status: FriendStatus.Pending } request
                || QBGameControllerBase.JoinState != QBJoinState.Playing
                || !QBGameControllerBase.Game.Get<Announced>().Add(request.ProfileID))
                return;
            data[NotificationKey.FriendId] = request.FriendID;
            NotificationController.Show(NotificationType.FriendRequest, data);
        }

        public static void FriendRequestAccepted(IDictionary<byte, object?> data)
        {
            if (data[NotificationKey.Subject] is Friend friend
                && FriendNotices.NameOf(friend.ProfileID, data[NotificationKey.Text] as string) is { } name)
                NotificationController.PushNotification(TM.GetTextWithValues("{0} accepted your friend request!", name), null,
                    AnswerLifetime);
        }
    }

    /// <summary>Null if the player isn't in this session and the server hasn't sent the name.</summary>
    internal static string? NameOf(int profileID, string? told) =>
        QBGameControllerBase.Game.QBPlayerContainer.TryGetPlayerByProfileId(profileID, out var player)
            ? player.Name : told;

    internal static void Register()
    {
        NotificationController.On(NotificationType.FriendRequest, NotificationController.ReceivedFriendsRequest);
        NotificationController.On(NotificationType.FriendRequestAccepted, NotificationController.FriendRequestAccepted);
    }
}
