using System.Collections.Concurrent;
using System.Security.Cryptography;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Who may join. Sessions live as long as the server; their tokens run out and are renewed. Any thread may ask.</summary>
public sealed class SessionDirectory(TimeSpan tokenLifetime)
{
    readonly ConcurrentDictionary<string, Session> byKey = [];
    readonly ConcurrentDictionary<string, Session> byToken = [];

    public Session Open(ProfileRecord profile, int worldId, QBGameMode mode, string language)
    {
        var session = new Session { Key = Secret(), Profile = profile, WorldId = worldId, Mode = mode, Language = language };
        byKey[session.Key] = session;
        return session;
    }

    public Session? Find(string key) => byKey.GetValueOrDefault(key);

    /// <summary>Gives the session a new token; the one before is void.</summary>
    public void RenewToken(Session session)
    {
        lock (session)
        {
            byToken.TryRemove(session.Token, out _);
            session.Token = Secret();
            session.TokenExpires = DateTime.UtcNow + tokenLifetime;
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

    public static string Secret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(16));
}
