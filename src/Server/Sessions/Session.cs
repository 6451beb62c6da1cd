using System.Runtime.InteropServices;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>One permission to play: handed out over HTTP, redeemed at the join.</summary>
public sealed class Session(SharedRecord<ProfileRecord> account, int worldId, QBGameMode mode, string language)
{
    // Each time the whole world is sent.
    static readonly Rate joinRate = new(0.5, 10);

    readonly Dictionary<object, Allowance> allowances = [];
    Allowance joins = new(joinRate);

    public SharedRecord<ProfileRecord> Account { get; } = account;

    public int WorldId { get; } = worldId;

    public QBGameMode Mode { get; } = mode;

    public string Language { get; } = language;

    /// <summary>What the client shows at the join. Each renewal replaces it.</summary>
    public string Token { get; set; } = "";

    public DateTime TokenExpires { get; set; }

    /// <summary>When he was sent away from there, and why; null for who never was.</summary>
    internal Removal? Removal { get; set; }

    /// <summary>
    /// Whether something may be done now that may be done only so often. If so, it has been done. Who leaves and comes back gains nothing.
    /// </summary>
    /// <param name="deed">Counts for itself.</param>
    /// <param name="amount">How much of it at once.</param>
    public bool Spends(TimeProvider clock, object deed, Rate rate, double amount = 1)
    {
        ref var allowance = ref CollectionsMarshal.GetValueRefOrAddDefault(allowances, deed, out bool isKnown);
        if (!isKnown)
            allowance = new(rate);
        return allowance.Take(clock, amount);
    }

    /// <inheritdoc cref="HostConnection.OccupiedUntil"/>
    internal double OccupiedUntil { get; set; }

    /// <summary>False for whoever comes and goes all the time.</summary>
    internal bool AdmitsOnceMore(TimeProvider clock) => joins.Take(clock);
}

/// <param name="Time">By the server's clock.</param>
sealed record Removal(string Reason, long Time);
