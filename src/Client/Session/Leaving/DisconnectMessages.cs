namespace Pavuro.Client.Session;

/// <summary>
/// The text shown after a session that the player didn't end. Translated here, because the session's language is reset before it is shown.
/// </summary>
/// <param name="Reason">Why the session ended.</param>
public sealed record DisconnectMessages(string Reason)
{
    /// <summary>The label of the button that leads back into the game; null if there is none.</summary>
    public string? Return { get; init; } = TM._("Try again");

    public string Quit { get; } = TM._("Quit");

    /// <summary>A warning for players whose server is used by others.</summary>
    public string Host { get; } = OthersPlay;

    /// <summary>The language of these texts. The player also reads it while they return.</summary>
    public string Language { get; } = TM.LanguageName;

    public static string OthersPlay => TM._("Somebody else is playing here with you. If you quit, their game ends, too.");
}
