/*
 * Connects incoming messages to the friend list, the chat and the end of the session. Start
 * subscribes the session's chat log to game messages, and Register assigns a handler to each
 * message type. The handlers change Game.Friends, post a text for the player, or quit.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Social;

/// <summary>Handles friends and chat.</summary>
public sealed class SocialModule : GameModule
{
    /// <summary>Texts for the return codes of friend requests. Other codes show no text.</summary>
    static readonly Dictionary<int, string> friendshipAnswers = new()
    {
        [-7] = TM.N_("That user has blocked you"),
        [-6] = TM.N_("User has sent you request! Accept?"),
        [-5] = TM.N_("You have blocked that user"),
        [-4] = TM.N_("You are already friends with that user"),
        [-3] = TM.N_("You already have a pending request with that user"),
        [-2] = TM.N_("User does not exist"),
        [-1] = TM.N_("Undefined fail during friend request"),
    };

    public override void Start(QBGameControllerBase root)
    {
        FriendNotices.Register();
        // The delegate is bound to the chat log that SessionState returns at this moment.
        QBGameControllerBase.OnReceivedGameMsg += QBGameControllerBase.ChatLog.ReceiveMessage;
    }

    public override void Register(MessageDispatcher messages)
    {
        messages.On<FriendsListed>(OnFriendsListed);
        // A new request enters the list as Pending; FriendshipUpdated later changes its status
        // under the same friendship id.
        messages.On<FriendshipRequested>(request =>
            Game.Friends.AddFriend(request.Friendship, request.ProfileId, request.FriendProfileId, FriendStatus.Pending));
        messages.On<FriendshipUpdated>(change =>
            Game.Friends.UpdateFriend(change.Friendship, change.ProfileId, change.Status, change.Name));
        messages.OnAnswer<RequestFriendship>(answer =>
        {
            // The table holds untranslated keys, so TM._ translates the text when the answer
            // arrives.
            if (friendshipAnswers.TryGetValue(answer.ReturnCode, out string? text))
                QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, TM._(text));
        });
        messages.On<PlayerRemoved>(removal =>
        {
            // The connection ends now, no matter which side closes it first.
            QBGameControllerBase.DisconnectIsOk = true;
            QBGameControllerBase.ApplicationQuit(new QuitRemoved(removal));
        });
        // "V" is the key under which SetSayChatBubbleVisible sends the flag.
        messages.On<SayChatBubbleVisibleSet>(change =>
            SayChatBubbleVisibilityManager.Notify(change.Actor, change.Shown.GetDataValue<bool>("V")));
    }

    public override void OnPlayerLeft(QBPlayer player) => QBGameControllerBase.PostGameMsg(QBGameMsgType.UserLeft, new ParameterTable
    {
        { GameMessages.Actor, player.ActorNr }, { GameMessages.UserName, player.Name },
        { GameMessages.IsFriend, Game.Friends.IsFriend(player.ProfileID) },
    });

    static void OnFriendsListed(FriendsListed list)
    {
        // A missing list is logged and leaves the known friends as they are; an empty one adds
        // nothing, without a warning.
        if (list.Friends is null)
        {
            Log.Warning("Friendslist is null");
            return;
        }
        foreach (var (id, friend) in list.Friends)
            Game.Friends.AddFriend(id, friend.ProfileId, friend.FriendProfileId, friend.Status);
    }
}
