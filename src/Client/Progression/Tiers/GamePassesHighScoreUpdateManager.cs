namespace Pavuro.Client.Progression;

/// <summary>Passes high scores to the screens that requested them.</summary>
public static class GamePassesHighScoreUpdateManager
{
    public static ref Listeners<Action<HighScoreDatas>> OnHighScoreUpdate => ref SessionState.Get<Kept>().Updated;

    public static void UpdateHigscore(HighScoreDatas highScores) => SessionState.Get<Kept>().Updated.All?.Invoke(highScores);

    sealed class Kept
    {
        public Listeners<Action<HighScoreDatas>> Updated;
    }
}
