using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>Another player's friend request. A key or a click accepts it.</summary>
public sealed class FriendRequestNotification : Notification
{
    int asker;

    public required Text Text { get; set; }

    public required SceneObject KeyHint { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.High;

    /// <summary>Touch screens have no keys, and in build mode the key selects materials.</summary>
    static bool KeyAccepts => QBGameControllerBase.IsPlaying && QBGameControllerBase.PlayModeUI is { HasKeys: true };

    /// <summary>Null if the request was withdrawn or answered. A repeated request is valid again.</summary>
    Friend? Request
    {
        get
        {
            var friends = QBGameControllerBase.Game.Friends;
            return friends.GetFriendByProfileID(asker) is { } request && friends.IsAsked(request) ? request : null;
        }
    }

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        asker = QBGameControllerBase.Game.Friends[data.Get<int>(NotificationKey.FriendId)]?.ProfileID ?? 0;
        Text.Value = TM.GetTextWithValues(" Accept {0} as friend!", data.Get<string>(NotificationKey.Text)).Trim();
        KeyHint.SetActive(KeyAccepts);
    }

    public void AcceptFriendship()
    {
        if (Request is { } request && PlayerElementState.ValidateFriendRequest())
            QBGameControllerBase.OperationRequests.RequestAcceptFriendShip(request.FriendID);
        Close();
    }

    protected override void Update()
    {
        base.Update();
        if (Request is null)
            Close();
        else if (KeyAccepts && QBInputWrapper.GetBooleanControlUp(PavuroControls.NotificationAcceptFriendshipRequest))
            AcceptFriendship();
    }
}
