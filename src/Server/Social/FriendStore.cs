using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Friendships between accounts, and requests for them. What was refused or withdrawn leaves no trace.</summary>
public sealed class FriendStore(SharedDatabase database) : Store(new("friendships",
    "CREATE TABLE friendships (id INTEGER PRIMARY KEY AUTOINCREMENT, asker INTEGER NOT NULL, asked INTEGER NOT NULL, status INTEGER NOT NULL, UNIQUE (asker, asked))",
    "CREATE INDEX friendshipsAsked ON friendships (asked)"))
{
    // What clients say to each of these codes.
    const short NoSuchUser = -2, Pending = -3, Friends = -4, HasAsked = -6;

    /// <summary>Everything between an account and others, in the order in which it came to be.</summary>
    public List<Friendship> Of(int account) => Find("asker = @0 OR asked = @0 ORDER BY id", account);

    /// <summary>Asks somebody for friendship.</summary>
    /// <param name="limit">So many may be asked and befriended.</param>
    /// <exception cref="Refusal">With the code that tells the client why not.</exception>
    public Friendship Ask(int asker, int asked, int limit) => database.Do(open =>
    {
        if (asked <= 0 || asked == asker || database.Get<ProfileStore>().Find(asked) == null)
            throw new Refusal($"{asked} is nobody to befriend", NoSuchUser);
        if (Find("asker = @0 AND asked = @1 OR asker = @1 AND asked = @0", asker, asked) is [var known])
            throw new Refusal($"Known: {known}",
                known.Status == FriendStatus.Accepted ? Friends : known.Asker == asker ? Pending : HasAsked);
        CheckLimit(asker, limit);
        open.Execute("INSERT INTO friendships (asker, asked, status) VALUES (@0, @1, @2)", asker, asked, (int)FriendStatus.Pending);
        return new Friendship(open.LastId, asker, asked, FriendStatus.Pending);
    });

    /// <summary>Only who was asked can accept.</summary>
    /// <exception cref="Refusal">There is no such request.</exception>
    public Friendship Accept(int id, int asked, int limit) => database.Do(open =>
    {
        var request = FindRequest(id, friendship => friendship.Asked == asked);
        CheckLimit(asked, limit);
        open.Execute("UPDATE friendships SET status = @1 WHERE id = @0", id, (int)FriendStatus.Accepted);
        return request with { Status = FriendStatus.Accepted };
    });

    /// <summary>Who was asked refuses, or who asked withdraws.</summary>
    /// <inheritdoc cref="Accept" path="/exception"/>
    public Friendship End(int id, int account) => database.Do(open =>
    {
        var request = FindRequest(id, friendship => friendship.Asked == account || friendship.Asker == account);
        open.Execute("DELETE FROM friendships WHERE id = @0", id);
        return request with { Status = FriendStatus.Deleted };
    });

    Friendship FindRequest(int id, Predicate<Friendship> isTheirs) =>
        Find("id = @0", id).Find(friendship => friendship.Status == FriendStatus.Pending && isTheirs(friendship))
            ?? throw new Refusal($"No request {id}");

    /// <summary>Whom others ask is nobody's own doing, and doesn't count.</summary>
    void CheckLimit(int account, int limit)
    {
        if (Of(account).Count(friendship => friendship.Asker == account || friendship.Status == FriendStatus.Accepted) >= limit)
            throw new Refusal("Has enough friends");
    }

    List<Friendship> Find(string condition, params object?[] parameters) =>
        database.Do(open => open.Query($"SELECT id, asker, asked, status FROM friendships WHERE {condition}",
            static row => new Friendship(row.GetInt32(0), row.GetInt32(1), row.GetInt32(2), (FriendStatus)row.GetInt32(3)), parameters));
}

/// <param name="Asker">The account that wanted it.</param>
public sealed record Friendship(int Id, int Asker, int Asked, FriendStatus Status);
