using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Who may join. What players were started with stays good when the server is started again; their tokens run out and are
/// renewed. Any thread may ask.
/// </summary>
public sealed class SessionDirectory
{
    const int KeptForDays = 90;

    readonly SharedDatabase database;
    readonly ServerOptions options;
    // By the hash of the key: the key itself is known to its player alone.
    readonly ConcurrentDictionary<string, Session> byKey = [];
    readonly ConcurrentDictionary<string, Session> byToken = [];

    public SessionDirectory(SharedDatabase database, ProfileStore profiles, ServerOptions options)
    {
        (this.database, this.options) = (database, options);
        database.Do(open =>
        {
            open.Execute("DELETE FROM sessions WHERE opened < @0", DateTime.UtcNow.AddDays(-KeptForDays).ToString("O"));
            foreach (var (hash, profile, world, mode, language) in open.Query("SELECT key, profile, world, mode, language FROM sessions",
                row => (row.GetString(0), row.GetInt32(1), row.GetInt32(2), (QBGameMode)row.GetInt32(3), row.GetString(4))))
            {
                byKey[hash] = new Session(profiles.Find(profile) ?? profiles.Guest(), world, mode, language);
            }
        });
    }

    /// <summary>Opens a session and returns its key.</summary>
    public string Open(Session session)
    {
        string key = Secret(), hash = Hash(key);
        database.Do(open => open.Execute("INSERT INTO sessions (key, opened, profile, world, mode, language) VALUES (@0, @1, @2, @3, @4, @5)",
            hash, DateTime.UtcNow.ToString("O"), session.Account.Value.Id, session.WorldId, (int)session.Mode, session.Language));
        byKey[hash] = session;
        return key;
    }

    public Session? Find(string key) => byKey.GetValueOrDefault(Hash(key));

    /// <summary>Gives the session a new token; the one before is void.</summary>
    public void RenewToken(Session session)
    {
        lock (session)
        {
            byToken.TryRemove(session.Token, out _);
            session.Token = Secret();
            session.TokenExpires = DateTime.UtcNow + options.TokenLifetime;
            byToken[session.Token] = session;
        }
    }

    /// <summary>The session of a token; <paramref name="expired"/> when it was one, but has to be renewed.</summary>
    public Session? Redeem(string token, out bool expired)
    {
        var session = byToken.GetValueOrDefault(token);
        expired = session != null && session.TokenExpires < DateTime.UtcNow;
        return expired ? null : session;
    }

    static string Hash(string key) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(key)));

    public static string Secret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
}
