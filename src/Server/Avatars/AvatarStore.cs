using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The avatars that players own. Each has its current cubes, and those that it had when the player got it.</summary>
public sealed class AvatarStore(SharedDatabase database) : Store(new("avatars",
    """
    CREATE TABLE avatars (id INTEGER PRIMARY KEY AUTOINCREMENT, owner INTEGER NOT NULL, record TEXT NOT NULL, body BLOB NOT NULL, original BLOB NOT NULL);
    CREATE INDEX avatars_by_owner ON avatars (owner);
    """,
    "CREATE TABLE avatar_pictures (avatar INTEGER PRIMARY KEY, png BLOB NOT NULL)"))
{
    readonly SharedRecords<AvatarRecord> records = new(database, Save);

    /// <summary>All avatars of an account, oldest first. A new account gets the standard ones.</summary>
    public List<SharedRecord<AvatarRecord>> OwnedBy(ProfileRecord profile) => database.Do(open =>
    {
        if (profile.IsGuest)
            return [];
        var own = Find("owner = @0 ORDER BY id", profile.Id);
        return own.Count > 0 ? own : [.. StartingBodies.Packages.Select(body => Add(profile.Id, new(), body))];
    });

    /// <summary>The avatar that the player currently uses; null for guests.</summary>
    public SharedRecord<AvatarRecord>? ActiveOf(ProfileRecord profile)
    {
        var own = OwnedBy(profile);
        return own.Find(avatar => avatar.Value.Id == profile.ActiveAvatar)
            ?? (own.Count > 0 ? own[StartingBodies.NumberFor(profile.Id) % own.Count] : null);
    }

    /// <param name="body">A package, as written by <see cref="BodyModels.Write"/>.</param>
    public SharedRecord<AvatarRecord> Add(int owner, AvatarRecord record, byte[] body) => database.Do(open =>
    {
        open.Execute("INSERT INTO avatars (owner, record, body, original) VALUES (@0, '', @1, @1)", owner, body);
        (record.Id, record.Owner) = (open.LastId, owner);
        Save(open, record);
        records.ForgetUnlessSaved(record.Id);
        return Find("id = @0", record.Id)[0];
    });

    /// <summary>Its current look, as a package.</summary>
    public byte[] BodyOf(int id) =>
        database.Do(open => open.Query("SELECT body FROM avatars WHERE id = @0", row => row.GetFieldValue<byte[]>(0), id))[0];

    /// <summary>How it looked when its owner got it.</summary>
    public byte[] OriginalOf(int id) =>
        database.Do(open => open.Query("SELECT original FROM avatars WHERE id = @0", row => row.GetFieldValue<byte[]>(0), id))[0];

    /// <summary>Saves the image for the player's profile, as a PNG file.</summary>
    public void SavePicture(int id, byte[] png) =>
        database.Do(open => open.Execute("INSERT OR REPLACE INTO avatar_pictures (avatar, png) VALUES (@0, @1)", id, png));

    /// <summary>The image of the player's current avatar, or else of another one; null if there is none.</summary>
    public byte[]? PictureOf(ProfileRecord profile) => database.ReadAside(open => open.Query(
        // Only that one is read.
        """
        SELECT png FROM avatar_pictures WHERE avatar = (SELECT avatar FROM avatar_pictures JOIN avatars ON avatar = id WHERE owner = @0
            ORDER BY avatar = @1 DESC, avatar DESC LIMIT 1)
        """,
        row => row.GetFieldValue<byte[]>(0), profile.Id, profile.ActiveAvatar)).FirstOrDefault();

    /// <summary>Whether the player has an image, without reading it.</summary>
    public bool HasPicture(ProfileRecord profile) => database.Do(open => open.Query(
        "SELECT 1 FROM avatar_pictures JOIN avatars ON avatar = id WHERE owner = @0 LIMIT 1", _ => true, profile.Id)).Count > 0;

    public void SaveBody(int id, byte[] body) => database.Do(open => open.Execute("UPDATE avatars SET body = @1 WHERE id = @0", id, body));

    List<SharedRecord<AvatarRecord>> Find(string condition, object key) =>
        database.Do(open => open.Query($"SELECT id, record FROM avatars WHERE {condition}", records.Read, key));

    static void Save(Database open, AvatarRecord avatar) =>
        open.Execute("UPDATE avatars SET record = @1 WHERE id = @0", avatar.Id, JsonText.Of(avatar));
}

/// <summary>The properties of an avatar, besides its cubes. They are stored as JSON, so their names must never change.</summary>
public sealed partial class AvatarRecord
{
    public int Id { get; set; }

    public int Owner { get; set; }

    /// <summary>Whether somebody else created it.</summary>
    public bool IsBought { get; set; }

    /// <summary>Its accessories, at most one for each slot.</summary>
    public List<WornAccessory> Wears { get; set; } = [];
}

public sealed partial class ProfileRecord
{
    /// <summary>The id of the avatar that the player uses; 0 until they have chosen one.</summary>
    public int ActiveAvatar { get; set; }
}
