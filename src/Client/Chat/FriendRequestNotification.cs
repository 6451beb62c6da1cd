using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.Chat;

/// <summary>Somebody asks for friendship. A key accepts, or a click.</summary>
public sealed class FriendRequestNotification : Notification
{
    int friendId;

    public required Text Text { get; set; }

    public required SceneObject KeyHint { get; set; }

    public override NotificationLifetime Lifetime => NotificationLifetime.High;

    /// <summary>Fingers have none.</summary>
    public bool HasKey { get; set; } = true;

    // While building the same key chooses materials.
    bool KeyAccepts => HasKey && QBGameControllerBase.IsPlaying;

    public override void Initialize(ParameterTable data)
    {
        base.Initialize(data);
        friendId = data.Get<int>(NotificationKey.FriendId);
        Text.Value = TM.GetTextWithValues(" Accept {0} as friend!", data.Get<string>(NotificationKey.Text)).Trim();
        KeyHint.SetActive(KeyAccepts);
    }

    public void AcceptFriendship()
    {
        if (PlayerElementState.ValidateFriendRequest())
            QBGameControllerBase.OperationRequests.RequestAcceptFriendShip(friendId);
        Close();
    }

    protected override void Update()
    {
        base.Update();
        if (KeyAccepts && QBInputWrapper.GetBooleanControlUp(PavuroControls.NotificationAcceptFriendshipRequest))
            AcceptFriendship();
    }
}
