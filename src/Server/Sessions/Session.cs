using System.Runtime.InteropServices;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>A permission to play. It is created over HTTP and redeemed when joining.</summary>
public sealed class Session(SharedRecord<ProfileRecord> account, int worldId, QBGameMode mode, string language)
{
    // Each join sends the whole world.
    static readonly RateLimit joinRate = new(0.5, 10);

    readonly Dictionary<object, TokenBucket> buckets = [];
    TokenBucket joins = new(joinRate);

    public SharedRecord<ProfileRecord> Account { get; } = account;

    public int WorldId { get; } = worldId;

    public QBGameMode Mode { get; } = mode;

    /// <summary>Set by the host. If it is empty, the client uses that of the player's system.</summary>
    public string Language { get; } = language;

    /// <summary>The language in which the player plays. Empty until they join, if the host hasn't set one.</summary>
    public string Region { get; set; } = language;

    /// <summary>The client sends it when joining. Each renewal replaces it.</summary>
    public string Token { get; set; } = "";

    public DateTime TokenExpires { get; set; }

    /// <summary>The address that the client uses for HTTP services; null if it hasn't requested the session's data.</summary>
    internal string? WebAddress { get; set; }

    /// <summary>When and why the player was kicked; null if they weren't.</summary>
    internal Removal? Removal { get; set; }

    /// <summary>Whether an action is within its rate limit. If so, it counts. Rejoining doesn't reset the limits.</summary>
    /// <param name="action">Each has its own limit.</param>
    /// <param name="amount">How much it counts.</param>
    public bool TryAcquire(TimeProvider clock, object action, RateLimit rate, double amount = 1)
    {
        ref var allowance = ref CollectionsMarshal.GetValueRefOrAddDefault(buckets, action, out bool isKnown);
        if (!isKnown)
            allowance = new(rate);
        return allowance.Take(clock, amount);
    }

    /// <inheritdoc cref="HostConnection.ThrottledUntil"/>
    internal double ThrottledUntil { get; set; }

    /// <summary>Returns false if the player joins too often.</summary>
    internal bool AdmitsOnceMore(TimeProvider clock) => joins.Take(clock);
}

/// <param name="Time">By the server's clock.</param>
sealed record Removal(string Reason, long Time);
