using Pavuro.Client.Progression;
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
    public Friend? GetFriendByProfileID(int profileID) =>
        friends.Values.Concat(pending.Values).FirstOrDefault(friend => friend.ProfileID == profileID);

    /// <summary>By the friendship's number; null when there is none.</summary>
    public Friend? this[int friendID] => friends.GetValueOrDefault(friendID) ?? pending.GetValueOrDefault(friendID);

    /// <summary>Friends who are here, by their numbers.</summary>
    public Dictionary<int, QBPlayer> GetOnlineFriends() =>
        Players.Values.Where(player => IsFriend(player.ProfileID)).ToDictionary(static player => player.ActorNr);

    /// <summary>The player waits for the other's answer.</summary>
    public bool HasAsked(Friend? friend) => friend is { Status: FriendStatus.Pending } && friends.ContainsKey(friend.FriendID);

    /// <summary>The other waits for the player's answer.</summary>
    public bool IsAsked(Friend? friend) => friend is { Status: FriendStatus.Pending } && pending.ContainsKey(friend.FriendID);

    /// <summary>Whether the player may have one more friend.</summary>
    /// <param name="error">Tells him what it takes.</param>
    public bool HasRoom(out string error)
    {
        int level = QBGameControllerBase.LocalPlayer.Level, limit = BadgeManager.GetFriendsLimit(level);
        bool hasRoom = friends.Count < limit;
        error = hasRoom
            ? ""
            : TM.GetTextWithValues("You can only have {0} friends at level {1}. Get to level {2} and you can have {3} friends.", limit,
                level, level + 1, BadgeManager.GetFriendsLimit(level + 1));
        return hasRoom;
    }

    /// <param name="profileID">Who has asked.</param>
    /// <param name="friendProfileID">Who was asked.</param>
    public void AddFriend(int friendID, int profileID, int friendProfileID, FriendStatus status)
    {
        int self = QBGameControllerBase.LocalPlayer.ProfileID;
        if (profileID == self || friendProfileID == self && status == FriendStatus.Accepted)
        {
            friends.TryAdd(friendID, new(friendID, profileID == self ? friendProfileID : profileID, status));
        }
        else if (friendProfileID == self && pending.TryAdd(friendID, new(friendID, profileID, status)))
        {
            pendingProfileIds.Add(profileID);
            AnnounceRequests(profileID);
        }
        OnFriendListUpdated?.Invoke();
    }

    /// <param name="profileID">Who had asked.</param>
    /// <param name="name">The other player's, as far as the server tells it.</param>
    public void UpdateFriend(int friendID, int profileID, FriendStatus status, string? name = null)
    {
        int self = QBGameControllerBase.LocalPlayer.ProfileID;
        if (profileID == self)
            UpdateOwnRequest(friendID, status, name);
        else
            UpdateReceivedRequest(friendID, profileID, status, name);
        OnFriendListUpdated?.Invoke();
    }

    void RemoveFromPendingByProfileID(int profileID)
    {
        if (pending.Values.FirstOrDefault(friend => friend.ProfileID == profileID) is { } request)
            pending.Remove(request.FriendID);
        pendingProfileIds.Remove(profileID);
    }

    void UpdateOwnRequest(int friendID, FriendStatus status, string? name)
    {
        if (!friends.TryGetValue(friendID, out var friend))
        {
            Log.Warning("Tried updating friend that doesnt exist. Player probably left.");
        }
        else if (status != FriendStatus.Accepted)
        {
            friends.Remove(friendID);
        }
        else
        {
            friend.Status = status;
            OnFriendRequestAccepted?.Invoke(friend);
            NotificationController.OnNotificationReceived(NotificationType.FriendRequestAccepted,
                new Dictionary<byte, object?> { [NotificationKey.Subject] = friend, [NotificationKey.Text] = name });
        }
    }

    /// <summary>The player has answered it, perhaps in another world, or who asked has thought better of it.</summary>
    void UpdateReceivedRequest(int friendID, int profileID, FriendStatus status, string? name)
    {
        RemoveFromPendingByProfileID(profileID);
        OnPendingCountChanged?.Invoke(pending.Count);
        if (status != FriendStatus.Accepted)
            return;
        if (FriendNotices.NameOf(profileID, name) is { } friend)
            NotificationController.Answer(TM.GetTextWithValues("Accepted friend request from {0}.", friend),
                null, NoticeLifetime);
        AddFriend(friendID, QBGameControllerBase.LocalPlayer.ProfileID, profileID, status);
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
