using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Who wants to play where, and how.</summary>
public sealed record SessionRequest
{
    const string Usual = "en_US";

    /// <summary>The name of the account, opened when there is none yet. Null plays as a guest.</summary>
    public string? Player { get; init; }

    /// <summary>A world's number or name; the sample world when left out.</summary>
    public string? World { get; init; }

    /// <summary>The game runs on the server's own machine.</summary>
    public bool IsHere { get; init; }

    public QBGameMode Mode { get; init; } = QBGameMode.Play;

    public string Language { get; init => field = value ?? Usual; } = Usual;
}
