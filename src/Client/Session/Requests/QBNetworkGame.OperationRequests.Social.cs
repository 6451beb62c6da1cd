/*
 * Sends chat, game messages, notifications, friend requests and moderation to the server. The
 * methods build a parameter table and hand it to Send, so they return before the server has
 * answered. Where an answer has a handler, as for a friend request, RegisterResponses binds it by
 * operation code. Kick, Ban and Expel share one operation through Moderate, while RevokeEditRights
 * uses the separate operation for owners.
 */
namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    // Messages, friends, and what administrators and owners may do.
    public sealed partial class OperationRequests
    {
        /// <summary>
        /// Values of Param.ModerationAction within an AdminOperation. The server gets just the
        /// number, so changing one changes what is asked of it.
        /// </summary>
        const byte kick = 0, ban = 1, expel = 2;
        /// <summary>
        /// Counts within an OwnerOperation, where 0 has this meaning; in an AdminOperation the same
        /// 0 is a kick.
        /// </summary>
        const byte revokeEditRights = 0;

        /// <summary>
        /// The data travel as a table nested under Param.Message, so their byte keys can't collide
        /// with those of the operation itself.
        /// </summary>
        public void PostGameMsg(QBGameMsgType type, IDictionary<byte, object?> data) =>
            Send(QBOperationCodes.PostGameMsg, new() { { Param.MessageType, type }, { Param.Message, ParameterTable.Of(data) } });

        public void PostChatMsg(IDictionary<byte, object?> data, QBGameMsgType type) =>
            Send(QBOperationCodes.PostChatMsg, new() { { Param.MessageType, type }, { Param.Message, ParameterTable.Of(data) } });

        public void PostNotificationOperation(NotificationType type, IDictionary<byte, object?> data) =>
            Send(QBOperationCodes.Notification, new() { { Param.NotificationType, type }, { Param.Notification, ParameterTable.Of(data) } });

        /// <summary>Whether the player is writing to those nearby.</summary>
        public void SetSayChatBubbleVisible(bool show) =>
            Send(QBOperationCodes.SetSayChatBubbleVisible, new() { { Param.Payload, new DataDictionary { { "V", show } } } });

        /// <summary>False when there is no use in asking; the reason is for the player.</summary>
        public bool RequestFriendShipByID(int profileId, out string error)
        {
            StatsWrapper.Count("Friend.RequestSent", 1);
            bool isOther = profileId != networkGame.LocalPlayer.ProfileID;
            error = isOther ? "" : TM._("Can't request friendship from yourself!");
            if (isOther)
                Send(QBOperationCodes.RequestFriendshipByProfileID, new() { { Param.FriendProfileId, profileId } });
            // True means that the request was handed to Send, not that the friendship was granted;
            // that answer reaches OnRequestFriendshipResponse.
            return isOther;
        }

        /// <param name="friendshipId">The number that the request came with.</param>
        public void RequestAcceptFriendShip(int friendshipId)
        {
            StatsWrapper.Count("Friend.RequestAccepted", 1);
            Send(QBOperationCodes.RequestAcceptFriendship, new() { { Param.Friendship, friendshipId } });
        }

        /// <inheritdoc cref="RequestAcceptFriendShip"/>
        public void RequestRejectFriendShip(int friendshipId) =>
            Send(QBOperationCodes.RequestRejectFriendship, new() { { Param.Friendship, friendshipId } });

        /// <summary>
        /// A kick has no duration, so the hours are sent as 0.
        /// </summary>
        public void Kick(int targetProfileId, string reason) => Moderate(kick, 0, targetProfileId, reason);

        /// <summary>
        /// Ban(24, 7, "spam") sends action 1, amount 24, profile 7 and the message "spam".
        /// </summary>
        public void Ban(int hours, int targetProfileId, string reason) => Moderate(ban, hours, targetProfileId, reason);

        public void Expel(int targetProfileId, string reason) => Moderate(expel, 0, targetProfileId, reason);

        /// <summary>The other may no longer build in this world.</summary>
        public void RevokeEditRights(int targetProfileId) =>
            Send(QBOperationCodes.OwnerOperation, new() { { Param.ModerationAction, revokeEditRights }, { Param.ProfileId, targetProfileId } });

        void Moderate(byte action, int hours, int targetProfileId, string reason) => Send(QBOperationCodes.AdminOperation, new()
        {
            { Param.ModerationAction, action }, { Param.Amount, hours }, { Param.ProfileId, targetProfileId }, { Param.Message, reason },
        });
    }
}
