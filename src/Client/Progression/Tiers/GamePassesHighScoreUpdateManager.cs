/*
 * Relays high scores directly to the current listeners without storing them, so a screen must
 * subscribe before its result arrives.
 */
namespace Pavuro.Client.Progression;

/// <summary>Passes high scores to the screens that requested them.</summary>
public static class GamePassesHighScoreUpdateManager
{
    public static ref Listeners<Action<HighScoreDatas>> OnHighScoreUpdate => ref SessionState.Get<PerSession>().Updated;

    public static void UpdateHigscore(HighScoreDatas highScores) => SessionState.Get<PerSession>().Updated.All?.Invoke(highScores);

    sealed class PerSession
    {
        public Listeners<Action<HighScoreDatas>> Updated;
    }
}
