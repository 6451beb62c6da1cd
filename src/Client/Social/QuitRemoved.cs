/*
 * Composes the removal text once, in the constructor, and holds it until OnQuit assigns it to
 * QBGameControllerBase.DisconnectMessage.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Social;

/// <summary>Explains why the player was removed.</summary>
public sealed class QuitRemoved : QuitBaseCallback
{
    readonly DisconnectMessages words;

    public QuitRemoved(PlayerRemoved removal)
    {
        // The first match wins, so a kick or lost building rights hide the hours. Above 48 hours
        // the text counts days, rounded up: 49 gives (49 + 23) / 24 = 3 days, while 48 still reads
        // as hours.
        string text = removal switch
        {
            { Cause: RemovalCause.Kicked } => TM._("You were removed from the game."),
            { Cause: RemovalCause.NoBuilder } => TM._("The owner of this world doesn't let you build here any more."),
            { Hours: 0 } => TM._("You can't play here any more."),
            { Hours: 1 } => TM._("You can't play here for the next hour."),
            { Hours: > 48 } => TM.GetTextWithValues("You can't play here for the next {0} days.", (removal.Hours + 23) / 24),
            _ => TM.GetTextWithValues("You can't play here for the next {0} hours.", removal.Hours),
        };
        // The predefined reasons are translated.
        words = new(removal.Reason.Length > 0 ? $"{text}\n{Text.Escape(TM._(removal.Reason))}" : text) { Return = null };
    }

    public void OnQuit() => QBGameControllerBase.DisconnectMessage = words;
}
