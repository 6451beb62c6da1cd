using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>The opened sessions, by the hashes of their keys.</summary>
public sealed class SessionStore(SharedDatabase database) : Store(new("sessions",
    """
    CREATE TABLE IF NOT EXISTS sessions (key TEXT PRIMARY KEY, opened TEXT, profile INTEGER, world INTEGER, mode INTEGER,
        language TEXT NOT NULL)
    """))
{
    const int ValidForDays = 90;

    /// <summary>
    /// The clock may be wrong. Once it is corrected and the server has restarted, sessions that seemed to have expired are valid again.
    /// </summary>
    const int KeptForDays = 10 * 365;

    public void Add(string hash, Session session) => database.Do(open => open.Execute(
        "INSERT INTO sessions (key, opened, profile, world, mode, language) VALUES (@0, @1, @2, @3, @4, @5)",
        hash, DateTime.UtcNow.ToString("O"), session.Account.Value.Id, session.WorldId, (int)session.Mode, session.Language));

    /// <summary>Returns the sessions that are still valid.</summary>
    public Dictionary<string, Session> Read(ProfileStore profiles) => database.Do(open =>
    {
        open.Execute("DELETE FROM sessions WHERE opened < @0", DaysAgo(KeptForDays));
        return open.Query("SELECT key, profile, world, mode, language FROM sessions WHERE opened >= @0",
            row => (Hash: row.GetString(0), Profile: row.GetInt32(1), World: row.GetInt32(2), Mode: (QBGameMode)row.GetInt32(3),
                Language: row.GetString(4)), DaysAgo(ValidForDays))
            .ToDictionary(session => session.Hash, session =>
                new Session(profiles.Find(session.Profile) ?? profiles.Guest(), session.World, session.Mode, session.Language));
    });

    static string DaysAgo(int days) => DateTime.UtcNow.AddDays(-days).ToString("O");
}
