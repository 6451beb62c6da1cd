using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Friendships between accounts, and friend requests. Rejected and withdrawn requests are deleted.</summary>
public sealed class FriendStore(SharedDatabase database) : Store(new("friendships",
    "CREATE TABLE friendships (id INTEGER PRIMARY KEY AUTOINCREMENT, asker INTEGER NOT NULL, asked INTEGER NOT NULL, status INTEGER NOT NULL, UNIQUE (asker, asked))",
    "CREATE INDEX friendshipsAsked ON friendships (asked)"))
{
    // Clients have a text for each of these codes.
    const short NoSuchUser = -2, Pending = -3, Friends = -4, HasAsked = -6;

    /// <summary>All friendships and requests of an account, oldest first.</summary>
    public List<Friendship> Of(int account) => Find("asker = @0 OR asked = @0 ORDER BY id", account);

    /// <summary>Sends a friend request.</summary>
    /// <param name="limit">Maximum number of friends and sent requests.</param>
    /// <exception cref="RejectedException">Its code tells the client the reason.</exception>
    public Friendship Ask(int asker, int asked, int limit) => database.Do(open =>
    {
        if (asked <= 0 || asked == asker || database.Get<ProfileStore>().Find(asked) == null)
            throw new RejectedException($"Account {asked} can't become a friend", NoSuchUser);
        if (Find("asker = @0 AND asked = @1 OR asker = @1 AND asked = @0", asker, asked) is [var known])
            throw new RejectedException($"Already exists: {known}",
                known.Status == FriendStatus.Accepted ? Friends : known.Asker == asker ? Pending : HasAsked);
        CheckLimit(asker, limit);
        open.Execute("INSERT INTO friendships (asker, asked, status) VALUES (@0, @1, @2)", asker, asked, (int)FriendStatus.Pending);
        return new Friendship(open.LastId, asker, asked, FriendStatus.Pending);
    });

    /// <summary>Accepts a request. Only its receiver can do so.</summary>
    /// <exception cref="RejectedException">There is no such request.</exception>
    public Friendship Accept(int id, int asked, int limit) => database.Do(open =>
    {
        var request = FindRequest(id, friendship => friendship.Asked == asked);
        CheckLimit(asked, limit);
        open.Execute("UPDATE friendships SET status = @1 WHERE id = @0", id, (int)FriendStatus.Accepted);
        return request with { Status = FriendStatus.Accepted };
    });

    /// <summary>Ends a request: the receiver rejects it, or the sender withdraws it.</summary>
    /// <inheritdoc cref="Accept" path="/exception"/>
    public Friendship End(int id, int account) => database.Do(open =>
    {
        var request = FindRequest(id, friendship => friendship.Asked == account || friendship.Asker == account);
        open.Execute("DELETE FROM friendships WHERE id = @0", id);
        return request with { Status = FriendStatus.Deleted };
    });

    Friendship FindRequest(int id, Predicate<Friendship> isTheirs) =>
        Find("id = @0", id).Find(friendship => friendship.Status == FriendStatus.Pending && isTheirs(friendship))
            ?? throw new RejectedException($"No request {id}");

    /// <summary>Requests from others don't count, because players can't influence them.</summary>
    void CheckLimit(int account, int limit)
    {
        if (Of(account).Count(friendship => friendship.Asker == account || friendship.Status == FriendStatus.Accepted) >= limit)
            throw new RejectedException("Too many friends");
    }

    List<Friendship> Find(string condition, params object?[] parameters) =>
        database.Do(open => open.Query($"SELECT id, asker, asked, status FROM friendships WHERE {condition}",
            static row => new Friendship(row.GetInt32(0), row.GetInt32(1), row.GetInt32(2), (FriendStatus)row.GetInt32(3)), parameters));
}

/// <param name="Asker">The account that sent the request.</param>
public sealed record Friendship(int Id, int Asker, int Asked, FriendStatus Status);
