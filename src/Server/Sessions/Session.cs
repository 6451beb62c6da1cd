using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>One permission to play: handed out over HTTP, redeemed at the join.</summary>
public sealed class Session(SharedRecord<ProfileRecord> account, int worldId, QBGameMode mode, string language)
{
    // Each time the whole world is sent.
    static readonly Rate joinRate = new(0.5, 10);

    Allowance joins = new(joinRate);

    public SharedRecord<ProfileRecord> Account { get; } = account;

    public int WorldId { get; } = worldId;

    public QBGameMode Mode { get; } = mode;

    public string Language { get; } = language;

    /// <summary>What the client shows at the join. Each renewal replaces it.</summary>
    public string Token { get; set; } = "";

    public DateTime TokenExpires { get; set; }

    /// <summary>False for whoever comes and goes all the time.</summary>
    internal bool AdmitsOnceMore() => joins.Take();
}
