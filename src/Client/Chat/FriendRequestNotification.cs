using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.Chat;

/// <summary>Somebody asks for friendship. A key accepts, or a click; the key also later, by <see cref="PlayerListButton"/>.</summary>
public sealed class FriendRequestNotification : Notification
{
    int asker;

    public required Text Text { get; set; }

    public required SceneObject KeyHint { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.High;

    /// <summary>One of them is there, and the key is for the player of whom it tells.</summary>
    internal static bool TakesKey => Time.Frame - QBGameControllerBase.Game.Get<Shown>().Frame < 2;

    /// <summary>Fingers have none, and while building it chooses materials.</summary>
    internal static bool KeyAccepts => QBGameControllerBase.IsPlaying && QBGameControllerBase.PlayModeUI is { HasKeys: true };

    /// <summary>Null when he has thought better of it, or got his answer. If he asks anew, that is meant.</summary>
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
        if (Request is { } request)
            Accept(request);
        Close();
    }

    internal static void Accept(Friend request)
    {
        if (PlayerElementState.ValidateFriendRequest())
            QBGameControllerBase.OperationRequests.RequestAcceptFriendShip(request.FriendID);
    }

    protected override void Update()
    {
        base.Update();
        QBGameControllerBase.Game.Get<Shown>().Frame = Time.Frame;
        if (Request is null)
            Close();
        else if (KeyAccepts && QBInputWrapper.GetBooleanControlUp(PavuroControls.NotificationAcceptFriendshipRequest))
            AcceptFriendship();
    }

    /// <summary>When one of them was there last.</summary>
    sealed class Shown
    {
        public int Frame = -2;
    }
}
