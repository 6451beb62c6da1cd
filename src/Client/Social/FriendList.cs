using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Social;

/// <summary>The player's friends, whom he has asked, and who has asked him.</summary>
public sealed class FriendList
{
    /// <summary>Seconds for which a notice stays.</summary>
    const int NoticeLifetime = 3;

    readonly OrderedDictionary<int, Friend> friends = [], pending = [];
    readonly List<int> pendingProfileIds = [];

    public FriendList() => Players.OnPlayerListLoaded += OnPlayersLoaded;

    public event Action? OnFriendListUpdated;

    /// <summary>Somebody has answered the player's request.</summary>
    public event Action<Friend>? OnFriendRequestAccepted;

    /// <summary>Somebody who is here has asked the player.</summary>
    public event Action? OnFriendRequestReceived;

    /// <summary>Told with the number of requests that are left.</summary>
    public event Action<int>? OnPendingCountChanged;

    /// <summary>Whom the player has asked, and whose request he has accepted, by the friendship's number.</summary>
    public IReadOnlyDictionary<int, Friend> Friends => friends;

    /// <summary>Who has asked the player.</summary>
    public IReadOnlyDictionary<int, Friend> Pending => pending;

    public IReadOnlyList<int> PendingProfileIds => pendingProfileIds;

    static QBPlayerContainer Players => QBGameControllerBase.Game.QBPlayerContainer;

    public bool IsFriend(int profileID) => GetFriendByProfileID(profileID)?.Status == FriendStatus.Accepted;

    /// <summary>Null when there is nothing between them.</summary>
    public Friend? GetFriendByProfileID(int profileID) => friends.Values.Concat(pending.Values).FirstOrDefault(friend => friend.ProfileID == profileID);

    /// <param name="profileID">Who has asked.</param>
    /// <param name="friendProfileID">Who was asked.</param>
    public void AddFriend(int friendID, int profileID, int friendProfileID, FriendStatus status)
    {
        int self = QBGameControllerBase.LocalPlayer.ProfileID;
        if (profileID == self)
        {
            friends.TryAdd(friendID, new(friendID, friendProfileID, status));
        }
        else if (friendProfileID == self && pending.TryAdd(friendID, new(friendID, profileID, status)))
        {
            pendingProfileIds.Add(profileID);
            AnnounceRequests(profileID);
        }
        OnFriendListUpdated?.Invoke();
    }

    /// <param name="profileID">Who had asked.</param>
    public void UpdateFriend(int friendID, int profileID, FriendStatus status)
    {
        int self = QBGameControllerBase.LocalPlayer.ProfileID;
        if (profileID == self)
        {
            UpdateOwnRequest(friendID, status);
        }
        else
        {
            RemoveFromPendingByProfileID(profileID);
            if (status != FriendStatus.Deleted)
            {
                OnPendingCountChanged?.Invoke(pending.Count);
                if (Players.TryGetPlayerByProfileId(profileID, out var player))
                    NotificationController.PushNotification(
                        TM.GetTextWithValues("Accepted friend request from {0}.", Text.Escape(player.UserProfileData.UserName)), null, NoticeLifetime);
                AddFriend(friendID, self, profileID, status);
            }
        }
        OnFriendListUpdated?.Invoke();
    }

    public void RemoveFromPendingByProfileID(int profileID)
    {
        if (pending.Values.FirstOrDefault(friend => friend.ProfileID == profileID) is { } request)
            pending.Remove(request.FriendID);
        pendingProfileIds.Remove(profileID);
        OnFriendListUpdated?.Invoke();
    }

    void UpdateOwnRequest(int friendID, FriendStatus status)
    {
        if (!friends.TryGetValue(friendID, out var friend))
        {
            Log.Warning("Tried updating friend that doesnt exist. Player probably left.");
        }
        else if (status == FriendStatus.Deleted)
        {
            friends.Remove(friendID);
        }
        else
        {
            OnFriendRequestAccepted?.Invoke(friend);
            friend.Status = status;
            NotificationController.OnNotificationReceived(NotificationType.FriendRequestAccepted, new Dictionary<byte, object?> { [NotificationKey.Subject] = friend });
        }
    }

    void OnPlayersLoaded()
    {
        Players.OnPlayerListLoaded -= OnPlayersLoaded;
        foreach (int profileID in pendingProfileIds)
            AnnounceRequests(profileID);
    }

    void AnnounceRequests(int profileID)
    {
        if (Players.Values.Any(player => player.ProfileID == profileID))
            OnFriendRequestReceived?.Invoke();
    }
}

/// <summary>A friendship, or a request for one.</summary>
/// <param name="friendID">The server's number for it.</param>
/// <param name="profileID">The other player.</param>
public sealed class Friend(int friendID, int profileID, FriendStatus status)
{
    public int FriendID { get; } = friendID;

    public int ProfileID { get; } = profileID;

    public FriendStatus Status { get; set; } = status;
}
