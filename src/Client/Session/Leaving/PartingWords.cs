namespace Pavuro.Client.Session;

/// <summary>
/// What the player reads after a session that he didn't end himself. By then its language is forgotten, so all is translated here.
/// </summary>
/// <param name="Reason">Why the session is over.</param>
public sealed record PartingWords(string Reason)
{
    /// <summary>Null where nothing leads back.</summary>
    public string? Return { get; init; } = TM._("Try again");

    public string Quit { get; } = TM._("Quit");

    /// <summary>For whoever runs the server on which others are.</summary>
    public string Host { get; } = OthersPlay;

    public static string OthersPlay => TM._("Somebody else is playing here with you. If you quit, their game ends, too.");
}
