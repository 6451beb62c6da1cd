using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Which player wants to play in which world, and how.</summary>
public sealed record SessionRequest
{
    const string Usual = "en_US", Catalogs = "Streamed.Languages.";

    /// <summary>English, and the languages whose texts come with the server.</summary>
    public static IEnumerable<string> Languages => typeof(SessionRequest).Assembly.GetManifestResourceNames()
        .Where(name => name.StartsWith(Catalogs, StringComparison.Ordinal))
        .Select(name => Path.GetFileNameWithoutExtension(name[Catalogs.Length..])).Prepend(Usual);

    /// <summary>The name of the account, which is created if it doesn't exist. Null for a guest.</summary>
    public string? Player { get; init; }

    /// <summary>Whether the player owns the server's data folder: nobody else starts games with it.</summary>
    public bool OwnsFolder { get; init; }

    /// <summary>A world's id or name; null for the sample world.</summary>
    public string? World { get; init; }

    /// <summary>Whether the game runs on the server's machine.</summary>
    public bool IsHere { get; init; }

    public QBGameMode Mode { get; init; } = QBGameMode.Play;

    /// <summary>Empty for the language of the player's system.</summary>
    public string Language { get; init => field = value ?? Usual; } = Usual;
}
