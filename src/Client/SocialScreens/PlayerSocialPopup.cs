using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>Another player, with buttons for friendship, profile page and moderation.</summary>
public sealed class PlayerSocialPopup : Component
{
    QBNetworkGame? game;
    int profileId = -1;

    /// <summary>Null if the player isn't in this session.</summary>
    QBPlayer? player;

    public required Text PlayerName { get; set; }

    public required LevelRequirementPanel Badge { get; set; }

    /// <summary>Shown for members.</summary>
    public required SceneObject SubscriberFrame { get; set; }

    public required SceneObject AddFriendButton { get; set; }

    /// <summary>Shown after the local player has sent a request. Withdraws it.</summary>
    public required SceneObject PendingFriendship { get; set; }

    public required SceneObject AcceptFriendRequest { get; set; }

    /// <summary>Rejects the request.</summary>
    public required SceneObject Cancel { get; set; }

    /// <summary>Shown for friends.</summary>
    public required SceneObject IsFriendTextObject { get; set; }

    /// <summary>Shown if the player isn't in this session or has just left.</summary>
    public required SceneObject IsAwayTextObject { get; set; }

    public required SceneObject ViewProfileButton { get; set; }

    public required SceneObject ManageUserButton { get; set; }

    /// <summary>Has an <see cref="AdminToolController"/> component.</summary>
    public required SceneObject AdminToolsTemplate { get; set; }

    Friend? Relation => game!.Friends.GetFriendByProfileID(profileId);

    public void Initialize(QBPlayer shown) => Initialize(shown.ProfileID, shown.Name,
        shown.SubscriptionRules.HasBenefit(SubscriptionBenefit.XPBoost));

    /// <summary>Shows a player who may not be in this session.</summary>
    public void Initialize(int profile, string name, bool isMember)
    {
        profileId = profile;
        PlayerName.Value = name;
        SubscriberFrame.SetActive(isMember);
        // Guests have no page.
        ViewProfileButton.SetActive(profile > 0 && QBGameControllerBase.GameSessionData is { playerProfileURL.Length: > 0 });
        ShowPresence();
        SetupFriendButtons();
    }

    public void OnAddFriendClicked()
    {
        if (!game!.Friends.HasRoom(out string error) || !QBGameControllerBase.OperationRequests.RequestFriendShipByID(profileId, out error))
            PostErrorPopup(error);
    }

    public void OnAcceptFriendClicked()
    {
        if (!game!.Friends.HasRoom(out string error))
            PostErrorPopup(error);
        else if (Relation is { } request)
            QBGameControllerBase.OperationRequests.RequestAcceptFriendShip(request.FriendID);
    }

    /// <summary>Rejects a received request, or withdraws a sent one.</summary>
    public void OnFriendRequestCanceled()
    {
        // It may just have been answered.
        if (Relation is { Status: FriendStatus.Pending } request)
            QBGameControllerBase.OperationRequests.RequestRejectFriendShip(request.FriendID);
    }

    public void OnViewProfileClicked()
    {
        if (!BrowserCommGotoRequests.GotoPlayerProfile(profileId, out string address))
            FindAbove<IModalPopupCreator>()?.Create(TM.GetTextWithValues("The page is here: {0}", address),
                TM._("Couldn't open a browser"));
    }

    public void OnOpenAdminController() => ModerationTools.OpenTools(this, player!, AdminToolsTemplate);

    protected override void OnEnable()
    {
        game = QBGameControllerBase.Game;
        game.Friends.OnFriendListUpdated += SetupFriendButtons;
        game.QBPlayerContainer.OnPlayerListChanged += ShowPresence;
    }

    protected override void OnDisable()
    {
        game!.Friends.OnFriendListUpdated -= SetupFriendButtons;
        game!.QBPlayerContainer.OnPlayerListChanged -= ShowPresence;
    }

    /// <summary>The level arrives shortly after the player, and can change.</summary>
    protected override void Update()
    {
        if (player is not null)
            Badge.SetLevel(player.Level);
    }

    /// <summary>Players who have left can't be removed, but can still become friends.</summary>
    void ShowPresence()
    {
        player = game!.Players.FirstOrDefault(other => other.ProfileID == profileId);
        Badge.Object.SetActive(player is not null);
        IsAwayTextObject.SetActive(player is null);
        ManageUserButton.SetActive(player is not null && ModerationTools.CanManage(player));
    }

    void SetupFriendButtons()
    {
        if (profileId < 0)
            return;
        var friends = game!.Friends;
        // High scores also contain the local player.
        AddFriendButton.SetActive(!QBGameControllerBase.IsTouristSession && profileId > 0 && Relation is null
            && profileId != QBGameControllerBase.LocalPlayer.ProfileID);
        PendingFriendship.SetActive(friends.HasAsked(Relation));
        AcceptFriendRequest.SetActive(friends.IsAsked(Relation));
        Cancel.SetActive(friends.IsAsked(Relation));
        bool isFriend = Relation is { Status: FriendStatus.Accepted };
        IsFriendTextObject.SetActive(isFriend);
        PlayerName.Color = isFriend ? Styles.GetColor(ColorStyle.FriendGreen) : Look.Text;
    }

    void PostErrorPopup(string error) => FindAbove<IModalPopupCreator>()?.CreateErrorNotificationPopup(error, TM._("Error: "));
}
