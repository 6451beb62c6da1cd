using Pavuro.Client.Session;

namespace Pavuro.Client.Social;

/// <summary>Requests for chat, friends and moderation.</summary>
public static class SocialRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        public void PostChatMsg(string text, QBGameMsgType type) =>
            requests.Send(new PostChatMsg(type, new(requests.Game.LocalPlayer.ActorNr, text)));

        /// <summary>Sends whether the player is typing in the nearby chat.</summary>
        public void SetSayChatBubbleVisible(bool show) => requests.Send(new SetSayChatBubbleVisible(new() { { "V", show } }));

        /// <summary>Returns false if the request can't be sent, with an explanation for the player.</summary>
        public bool RequestFriendShipByID(int profileId, out string error)
        {
            StatsWrapper.Count("Friend.RequestSent", 1);
            bool isOther = profileId != requests.Game.LocalPlayer.ProfileID;
            error = isOther ? "" : TM._("Can't request friendship from yourself!");
            if (isOther)
                requests.Send(new RequestFriendship(profileId));
            return isOther;
        }

        /// <param name="friendshipId">The id that the request came with.</param>
        public void RequestAcceptFriendShip(int friendshipId)
        {
            StatsWrapper.Count("Friend.RequestAccepted", 1);
            requests.Send(new AcceptFriendship(friendshipId));
        }

        /// <param name="friendshipId">The id that the request came with.</param>
        public void RequestRejectFriendShip(int friendshipId) => requests.Send(new RejectFriendship(friendshipId));

        public void Kick(QBPlayer target, string reason) => requests.Send(
            new AdminOperation(AdminOperation.Kick, 0, target.ProfileID, reason, target.IsTourist ? target.ActorNr : null));

        public void Ban(int hours, int targetProfileId, string reason) =>
            requests.Send(new AdminOperation(AdminOperation.Ban, hours, targetProfileId, reason));

        public void Expel(int targetProfileId, string reason) =>
            requests.Send(new AdminOperation(AdminOperation.Expel, 0, targetProfileId, reason));

        /// <summary>Removes another player's permission to build in this world.</summary>
        public void RevokeEditRights(int targetProfileId) =>
            requests.Send(new OwnerOperation(OwnerOperation.RevokeEditRights, targetProfileId));
    }
}
