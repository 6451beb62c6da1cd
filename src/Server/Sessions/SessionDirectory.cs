using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Determines who may join. Sessions stay valid when the server restarts; their tokens expire and are renewed. Can be used on any thread.
/// </summary>
public sealed class SessionDirectory(SessionStore store, ProfileStore profiles, ServerOptions options)
{
    // By the hash of the key. Only the player has the key itself.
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
            // The disk is full, but this player doesn't build. The session is valid until the server stops.
        }
        byKey[hash] = session;
        return key;
    }

    public Session? Find(string key) => byKey.GetValueOrDefault(Hash(key));

    /// <summary>Gives the session a new token. The previous one becomes invalid.</summary>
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

    /// <summary>The session of a valid token. Null if it is unknown or has expired.</summary>
    public Session? Redeem(string token) =>
        byToken.GetValueOrDefault(token) is { } session && session.TokenExpires >= DateTime.UtcNow ? session : null;

    /// <summary>The session of a token, even if the token has expired.</summary>
    public Session? FindHolder(string token) => byToken.GetValueOrDefault(token);

    static string Hash(string key) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(key)));

    public static string Secret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
}
