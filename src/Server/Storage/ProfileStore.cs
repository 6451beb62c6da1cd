using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>All accounts. A record is shared by everybody who asks for it; <see cref="Save"/> it after a change.</summary>
public sealed class ProfileStore(Database database)
{
    const int StartingGold = 500;

    readonly Dictionary<int, ProfileRecord> known = [];

    public ProfileRecord? Find(int id)
    {
        if (!known.TryGetValue(id, out var profile))
        {
            profile = Read("SELECT id, record FROM profiles WHERE id = @0", id);
            if (profile != null)
                known.Add(id, profile);
        }
        return profile;
    }

    public ProfileRecord? Find(string name) =>
        Read("SELECT id, record FROM profiles WHERE name = @0", name) is { } profile ? Find(profile.Id) : null;

    /// <summary>The account of that name, opened when there is none.</summary>
    public ProfileRecord FindOrCreate(string name)
    {
        if (Find(name) is { } existing)
            return existing;
        var profile = new ProfileRecord { User = { UserName = name, Gold = StartingGold } };
        database.Execute("INSERT INTO profiles (name, record) VALUES (@0, @1)", name, JsonText.Of(profile));
        profile.Id = database.LastId;
        Save(profile);
        known.Add(profile.Id, profile);
        return profile;
    }

    /// <summary>A guest plays with a record that nobody keeps.</summary>
    public static ProfileRecord Guest() =>
        new() { User = UserProfileData.GetTouristProfileData("Tourist " + Random.Shared.Next(1, 10000)) };

    public void Save(ProfileRecord profile)
    {
        if (!profile.IsGuest)
            database.Execute("UPDATE profiles SET name = @1, record = @2 WHERE id = @0", profile.Id, profile.Name, JsonText.Of(profile));
    }

    ProfileRecord? Read(string sql, object key) =>
        database.Query(sql, row => JsonText.Read<ProfileRecord>(row.GetString(1)), key).FirstOrDefault();
}
