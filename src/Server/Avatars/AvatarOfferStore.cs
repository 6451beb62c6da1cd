using Microsoft.Data.Sqlite;

namespace Pavuro.Server;

/// <summary>
/// The avatars that players sell, as they looked when they were offered. An avatar that is offered again gets a new id, so that buyers get
/// exactly what they have seen.
/// </summary>
public sealed class AvatarOfferStore(SharedDatabase database) : Store(new("avatar_offers",
    $"""
    CREATE TABLE avatar_offers (id INTEGER PRIMARY KEY AUTOINCREMENT, avatar INTEGER NOT NULL UNIQUE, seller INTEGER NOT NULL, name TEXT NOT NULL,
        body BLOB NOT NULL, png BLOB NOT NULL);
    INSERT INTO sqlite_sequence (name, seq) VALUES ('avatar_offers', 1000);
    """))
{
    const string Columns = "id, avatar, seller, name";

    /// <summary>
    /// Newest first, each with the body that the buyer gets. Both are read together, because sellers can withdraw an offer at any time.
    /// </summary>
    public List<(AvatarOffer Offer, byte[] Body)> Newest(int most) => database.Do(open => open.Query(
        $"SELECT {Columns}, body FROM avatar_offers ORDER BY id DESC LIMIT @0",
        static row => (Read(row), row.GetFieldValue<byte[]>(4)), most));

    public AvatarOffer? Find(int id) => Find("id = @0", id).FirstOrDefault();

    public AvatarOffer? OfferOf(int avatar) => Find("avatar = @0", avatar).FirstOrDefault();

    /// <summary>The body that the buyer gets, as a package.</summary>
    public byte[] BodyOf(int id) =>
        database.Do(open => open.Query("SELECT body FROM avatar_offers WHERE id = @0", row => row.GetFieldValue<byte[]>(0), id))[0];

    /// <summary>Replaces an earlier offer of the same avatar.</summary>
    public void Offer(AvatarRecord avatar, string name, byte[] body, byte[] png) => database.Do(open => open.Execute(
        "INSERT OR REPLACE INTO avatar_offers (avatar, seller, name, body, png) VALUES (@0, @1, @2, @3, @4)", avatar.Id, avatar.Owner,
        name, body, png));

    public void Withdraw(int avatar) => database.Do(open => open.Execute("DELETE FROM avatar_offers WHERE avatar = @0", avatar));

    List<AvatarOffer> Find(string condition, int key) =>
        database.Do(open => open.Query($"SELECT {Columns} FROM avatar_offers WHERE {condition}", Read, key));

    static AvatarOffer Read(SqliteDataReader row) => new(row.GetInt32(0), row.GetInt32(1), row.GetInt32(2), row.GetString(3));
}

/// <summary>An avatar that is for sale.</summary>
/// <param name="Seller">The account that created it.</param>
public sealed record AvatarOffer(int Id, int Avatar, int Seller, string Name)
{
    /// <summary>In gold.</summary>
    public const int PriceOfPlayers = 100;
}
