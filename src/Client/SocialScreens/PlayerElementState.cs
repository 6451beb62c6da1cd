using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>Buttons for friendship and moderation in the list of players.</summary>
public sealed class PlayerElementState : Component
{
    QBPlayer? player;
    Friend? relation;

    public required Button RequestFriendship { get; set; }

    /// <summary>Shown after the local player has sent a request. Withdraws it.</summary>
    public required Button PendingFriendship { get; set; }

    public required Button AcceptFriendRequest { get; set; }

    /// <summary>Rejects the request.</summary>
    public required Button Cancel { get; set; }

    public required Button ManageUserButton { get; set; }

    /// <summary>Has an <see cref="AdminToolController"/> component.</summary>
    public required SceneObject AdminToolsTemplate { get; set; }

    /// <param name="friend">The friendship or request between this player and the local one.</param>
    public void Initialize(QBPlayer shown, Friend? friend)
    {
        (player, relation) = (shown, friend);
        var (own, friends) = (QBGameControllerBase.LocalPlayer, QBGameControllerBase.Game.Friends);
        bool isOther = shown.ProfileID != own.ProfileID, canBefriend = isOther && !shown.IsTourist && !own.IsTourist;
        ManageUserButton.Object.SetActive(isOther && ModerationTools.CanManage(shown));
        RequestFriendship.Object.SetActive(canBefriend && friend is null);
        PendingFriendship.Object.SetActive(canBefriend && friends.HasAsked(friend));
        AcceptFriendRequest.Object.SetActive(canBefriend && friends.IsAsked(friend));
        Cancel.Object.SetActive(canBefriend && friends.IsAsked(friend));
    }

    public void OpenUserManagement() => ModerationTools.OpenTools(this, player!, AdminToolsTemplate);

    protected override void OnCreate()
    {
        RequestFriendship.Clicked += () =>
        {
            if (ValidateFriendRequest()
                && !QBGameControllerBase.OperationRequests.RequestFriendShipByID(player!.ProfileID, out string error))
                FindAbove<IModalPopupCreator>()?.CreateErrorNotificationPopup(error, TM._("Error: "));
        };
        AcceptFriendRequest.Clicked += () =>
        {
            if (ValidateFriendRequest())
                QBGameControllerBase.OperationRequests.RequestAcceptFriendShip(relation!.FriendID);
        };
        Cancel.Clicked += Reject;
        PendingFriendship.Clicked += Reject;
        ManageUserButton.Clicked += OpenUserManagement;

        void Reject() => QBGameControllerBase.OperationRequests.RequestRejectFriendShip(relation!.FriendID);
    }

    /// <summary>Posts a message in the chat if the player's level doesn't allow more friends.</summary>
    internal static bool ValidateFriendRequest()
    {
        if (QBGameControllerBase.Game.Friends.HasRoom(out string error))
            return true;
        QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, TM._("Your friendlist is full"));
        Log.Info(error);
        return false;
    }
}

/// <summary>The same for lists without buttons: icons show the relation to the local player.</summary>
public sealed class PlayerElementStateHold : Component
{
    /// <summary>Shown after the local player has sent a friend request.</summary>
    public required SceneObject PendingFriendship { get; set; }

    /// <summary>Marks the local player.</summary>
    public required SceneObject LocalPlayerImage { get; set; }

    /// <inheritdoc cref="PlayerElementState.Initialize"/>
    public void Initialize(QBPlayer shown, Friend? friend)
    {
        var own = QBGameControllerBase.LocalPlayer;
        bool haveAccounts = !shown.IsTourist && !own.IsTourist;
        PendingFriendship.SetActive(haveAccounts && QBGameControllerBase.Game.Friends.HasAsked(friend));
        LocalPlayerImage.SetActive(haveAccounts && shown == own);
    }
}
