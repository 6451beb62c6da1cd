using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Who may join. What players were started with stays good when the server is started again; their tokens run out and are
/// renewed. Any thread may ask.
/// </summary>
public sealed class SessionDirectory(SessionStore store, ProfileStore profiles, ServerOptions options)
{
    // By the hash of the key: the key itself is known to its player alone.
    readonly ConcurrentDictionary<string, Session> byKey = new(store.Read(profiles));
    readonly ConcurrentDictionary<string, Session> byToken = [];

    /// <summary>Opens a session and returns its key.</summary>
    public string Open(Session session)
    {
        string key = Secret(), hash = Hash(key);
        try
        {
            store.Add(hash, session);
        }
        catch (IOException) when (session.Mode == QBGameMode.Play)
        {
            // The disk is full, and he only wants to play. It is good as long as the server runs.
        }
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

    /// <summary>Whose token it is, or was until it ran out.</summary>
    public Session? FindHolder(string token) => byToken.GetValueOrDefault(token);

    static string Hash(string key) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(key)));

    public static string Secret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
}
