using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>All accounts.</summary>
public sealed class ProfileStore(SharedDatabase database) : Store(new("profiles",
    "CREATE TABLE IF NOT EXISTS profiles (id INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE COLLATE NOCASE, record TEXT NOT NULL)",
    // Nothing reads EarnedGold anymore. This migration stays, because databases count how many they have applied.
    """
    UPDATE profiles SET record = json_set(record, '$.EarnedGold', max(0, min(json_extract(record, '$.User.Gold'),
        2 * ifnull(json_extract(record, '$.PlayTime.Playing'), 0),
        10 * (ifnull(json_extract(record, '$.Level'), 1) * (ifnull(json_extract(record, '$.Level'), 1) + 1) - 2))))
    """))
{
    const int StartingGold = 500;

    readonly SharedRecords<ProfileRecord> records = new(database, Save);

    public SharedRecord<ProfileRecord>? Find(int id) => Find("SELECT id, record FROM profiles WHERE id = @0", id);

    public SharedRecord<ProfileRecord>? Find(string name) => Find("SELECT id, record FROM profiles WHERE name = @0", name);

    /// <summary>Finds the account with this name, or creates it.</summary>
    /// <exception cref="ArgumentException">The name is invalid.</exception>
    public SharedRecord<ProfileRecord> FindOrCreate(string name) => database.Do(open =>
    {
        if (Find(name) is { } existing)
            return existing;
        if (!ChatText.IsName(name))
            throw new ArgumentException("A player's name can have up to 40 characters, all of them visible.");
        var profile = new ProfileRecord { User = { UserName = name, Gold = StartingGold } };
        open.Execute("INSERT INTO profiles (name, record) VALUES (@0, '')", name);
        profile.Id = open.LastId;
        Save(open, profile);
        records.ForgetUnlessSaved(profile.Id);
        return Find(profile.Id)!;
    });

    /// <summary>
    /// Finds the account of the player who owns the data folder, or creates it. It is named after their login. If that has changed, for
    /// example on a new computer, the account is renamed.
    /// </summary>
    public SharedRecord<ProfileRecord> FindOrCreateOwn(string login) => database.Do(open =>
    {
        var former = Find("SELECT id, record FROM profiles WHERE json_extract(record, '$.OwnsFolder') = @0", true);
        if (former != null && Find(login) == null)
            former.Change(profile => profile.User.UserName = login);
        var own = FindOrCreate(login);
        if (own != former)
        {
            former?.Change(profile => profile.OwnsFolder = false);
            own.Change(profile => profile.OwnsFolder = true);
        }
        return own;
    });

    /// <summary>Makes these players administrators, and removes all former ones.</summary>
    public void Appoint(IEnumerable<string> administrators) => database.Do(open =>
    {
        int[] named = [.. administrators.Select(name => FindOrCreate(name).Value.Id)];
        var former = open.Query("SELECT id FROM profiles WHERE json_extract(record, '$.User.IsAdmin')", row => row.GetInt32(0));
        // Accounts that stay as they are aren't written, so that a host can also play when the disk is full.
        foreach (int id in former.Except(named).Concat(named.Except(former)))
            Find(id)!.Change(profile => profile.User.IsAdmin = named.Contains(id));
    });

    /// <summary>Creates the record of a guest, which isn't saved.</summary>
    public SharedRecord<ProfileRecord> Guest() =>
        new(new() { User = UserProfileData.GetTouristProfileData("Tourist " + Random.Shared.Next(1, 10000)) }, database, save: null);

    SharedRecord<ProfileRecord>? Find(string sql, object key) =>
        database.Do(open => open.Query(sql, records.Read, key).FirstOrDefault());

    static void Save(Database open, ProfileRecord profile) =>
        open.Execute("UPDATE profiles SET name = @1, record = @2 WHERE id = @0", profile.Id, profile.Name, JsonText.Of(profile));
}
