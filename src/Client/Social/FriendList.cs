using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Social;

/// <summary>The player's friends, and sent and received friend requests.</summary>
public sealed class FriendList
{
    /// <summary>Seconds for which a notification is shown.</summary>
    const int NoticeLifetime = 3;

    readonly OrderedDictionary<int, Friend> friends = [], pending = [];
    readonly List<int> pendingProfileIds = [];

    public FriendList() => Players.OnPlayerListLoaded += OnPlayersLoaded;

    public event Action? OnFriendListUpdated;

    /// <summary>Another player has accepted a request.</summary>
    public event Action<Friend>? OnFriendRequestAccepted;

    /// <summary>A player in this session has sent a request.</summary>
    public event Action? OnFriendRequestReceived;

    /// <summary>Raised with the number of remaining requests.</summary>
    public event Action<int>? OnPendingCountChanged;

    /// <summary>Friends and sent requests, by the friendship's id.</summary>
    public IReadOnlyDictionary<int, Friend> Friends => friends;

    /// <summary>Received requests, by the friendship's id.</summary>
    public IReadOnlyDictionary<int, Friend> Pending => pending;

    public IReadOnlyList<int> PendingProfileIds => pendingProfileIds;

    static QBPlayerContainer Players => QBGameControllerBase.Game.QBPlayerContainer;

    public bool IsFriend(int profileID) => GetFriendByProfileID(profileID)?.Status == FriendStatus.Accepted;

    /// <summary>Null if there is neither a friendship nor a request.</summary>
    public Friend? GetFriendByProfileID(int profileID) =>
        friends.Values.Concat(pending.Values).FirstOrDefault(friend => friend.ProfileID == profileID);

    /// <summary>Finds a friendship or request by its id; null if there is none.</summary>
    public Friend? this[int friendID] => friends.GetValueOrDefault(friendID) ?? pending.GetValueOrDefault(friendID);

    /// <summary>Friends in this session, by actor number.</summary>
    public Dictionary<int, QBPlayer> GetOnlineFriends() =>
        Players.Values.Where(player => IsFriend(player.ProfileID)).ToDictionary(static player => player.ActorNr);

    /// <summary>Whether the player waits for the other's response.</summary>
    public bool HasAsked(Friend? friend) => friend is { Status: FriendStatus.Pending } && friends.ContainsKey(friend.FriendID);

    /// <summary>Whether the other player waits for a response.</summary>
    public bool IsAsked(Friend? friend) => friend is { Status: FriendStatus.Pending } && pending.ContainsKey(friend.FriendID);

    /// <summary>Whether the player can have another friend.</summary>
    /// <param name="error">Explains the limit to the player.</param>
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

    /// <param name="profileID">The player who sent the request.</param>
    /// <param name="friendProfileID">The player who received the request.</param>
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

    /// <param name="profileID">The player who sent the request.</param>
    /// <param name="name">The other player's name, if the server has sent it.</param>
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

    /// <summary>The player has responded, perhaps in another world, or the request was withdrawn.</summary>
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

/// <summary>A friendship or a friend request.</summary>
/// <param name="friendID">The server's id for it.</param>
/// <param name="profileID">The other player.</param>
public sealed class Friend(int friendID, int profileID, FriendStatus status)
{
    public int FriendID { get; } = friendID;

    public int ProfileID { get; } = profileID;

    public FriendStatus Status { get; set; } = status;
}
