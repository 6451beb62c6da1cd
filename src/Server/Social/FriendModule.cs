using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Handles friend requests. Both players are notified wherever they play.</summary>
sealed class FriendModule(Room room) : RoomModule(room)
{
    public const int MaxFriends = 200;

    // Each request is shown on another player's screen.
    static readonly RateLimit rate = new(0.2, 10);

    FriendStore Store => Room.Server.Get<FriendStore>();

    public override void Register(OperationTable operations)
    {
        operations.Answer<RequestFriendship>(Permission.Present, Ask, rate);
        operations.On<AcceptFriendship>(Permission.Present,
            (sender, answer) => Notify(Store.Accept(answer.Friendship, sender.Profile.Id, MaxFriends)));
        operations.On<RejectFriendship>(Permission.Present, (sender, answer) => Notify(Store.End(answer.Friendship, sender.Profile.Id)));
    }

    public override void SendLists(Player joiner)
    {
        var friends = new OrderedDictionary<int, FriendRecord>();
        if (!joiner.Profile.IsGuest)
            foreach (var (id, asker, asked, status) in Store.Of(joiner.Profile.Id))
                friends.Add(id, new(asker, asked, status));
        joiner.Send(new FriendsListed(friends));
    }

    void Ask(Player sender, RequestFriendship request)
    {
        if (sender.Profile.IsGuest)
            throw new RejectedException("Guests can't have friends", RejectedException.NotAuthorised);
        var (id, asker, asked, _) = Store.Ask(sender.Profile.Id, request.ProfileId, MaxFriends);
        string name = sender.Profile.Name;
        Reach(asker, new FriendshipRequested(id, asker, asked));
        Reach(asked, new FriendshipRequested(id, asker, asked));
        // The client looks up the name in its list.
        Reach(asked, new NotificationPosted(NotificationType.FriendRequest, new() { { NotificationKey.Text, name } }));
    }

    /// <summary>Notifies both players of the new status and of the other's name, because they may be in different worlds.</summary>
    void Notify(Friendship friendship)
    {
        Reach(friendship.Asker, new FriendshipUpdated(friendship.Id, friendship.Asker, friendship.Status, NameOf(friendship.Asked)));
        Reach(friendship.Asked, new FriendshipUpdated(friendship.Id, friendship.Asker, friendship.Status, NameOf(friendship.Asker)));
    }

    string? NameOf(int account) => Room.Server.Profiles.Find(account)?.Value.Name;

    void Reach<T>(int account, T news) where T : IEvent => Room.Server.Players.PostTo(account, player => player.Send(news));
}
