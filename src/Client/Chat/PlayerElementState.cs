using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.Chat;

/// <summary>What can be done with somebody right in the list of players: friendship and keeping order.</summary>
public sealed class PlayerElementState : Component
{
    QBPlayer? player;
    Friend? relation;

    public required Button RequestFriendship { get; set; }

    /// <summary>The player has asked; a press withdraws it.</summary>
    public required Button PendingFriendship { get; set; }

    public required Button AcceptFriendRequest { get; set; }

    /// <summary>Refuses.</summary>
    public required Button Cancel { get; set; }

    public required Button ManageUserButton { get; set; }

    /// <summary>With an <see cref="AdminToolController"/>.</summary>
    public required SceneObject AdminToolsTemplate { get; set; }

    /// <param name="friend">What there is between him and the player at this machine.</param>
    public void Initialize(QBPlayer shown, Friend? friend)
    {
        (player, relation) = (shown, friend);
        var (own, friends) = (QBGameControllerBase.LocalPlayer, QBGameControllerBase.Game.Friends);
        bool isOther = shown != own, canBefriend = isOther && !shown.IsTourist && !own.IsTourist;
        ManageUserButton.Object.SetActive(isOther && KeepingOrder.CanManage(shown));
        RequestFriendship.Object.SetActive(canBefriend && friend is null);
        PendingFriendship.Object.SetActive(canBefriend && friends.HasAsked(friend));
        AcceptFriendRequest.Object.SetActive(canBefriend && friends.IsAsked(friend));
        Cancel.Object.SetActive(canBefriend && friends.IsAsked(friend));
    }

    public void OpenUserManagement() => KeepingOrder.OpenTools(this, player!, AdminToolsTemplate);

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

    /// <summary>Who has as many friends as his level allows reads that in the chat.</summary>
    internal static bool ValidateFriendRequest()
    {
        if (QBGameControllerBase.Game.Friends.HasRoom(out string error))
            return true;
        QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, TM._("Your friendlist is full"));
        Log.Info(error);
        return false;
    }
}

/// <summary>The same for lists that nothing can be pressed in: signs say how the player stands to somebody.</summary>
public sealed class PlayerElementStateHold : Component
{
    /// <summary>The player has asked him for friendship.</summary>
    public required SceneObject PendingFriendship { get; set; }

    /// <summary>It is the player himself.</summary>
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
