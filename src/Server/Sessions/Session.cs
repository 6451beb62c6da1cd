using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>One permission to play: handed out over HTTP, redeemed at the join.</summary>
public sealed class Session
{
    /// <summary>What the client shows at the join. Each renewal replaces it.</summary>
    public string Token { get; set; } = "";

    public DateTime TokenExpires { get; set; }

    public required ProfileRecord Profile { get; init; }

    public required int WorldId { get; init; }

    public required QBGameMode Mode { get; init; }

    public required string Language { get; init; }
}
