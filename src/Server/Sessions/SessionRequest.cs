using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Who wants to play where, and how.</summary>
public sealed record SessionRequest
{
    const string Usual = "en_US", Catalogues = "Streamed.Languages.";

    /// <summary>English, and those whose texts come with the server.</summary>
    public static IEnumerable<string> Languages => typeof(SessionRequest).Assembly.GetManifestResourceNames()
        .Where(name => name.StartsWith(Catalogues, StringComparison.Ordinal))
        .Select(name => Path.GetFileNameWithoutExtension(name[Catalogues.Length..])).Prepend(Usual);

    /// <summary>The name of the account, opened when there is none yet. Null plays as a guest.</summary>
    public string? Player { get; init; }

    /// <summary>A world's number or name; the sample world when left out.</summary>
    public string? World { get; init; }

    /// <summary>The game runs on the server's own machine.</summary>
    public bool IsHere { get; init; }

    public QBGameMode Mode { get; init; } = QBGameMode.Play;

    public string Language { get; init => field = value ?? Usual; } = Usual;
}
