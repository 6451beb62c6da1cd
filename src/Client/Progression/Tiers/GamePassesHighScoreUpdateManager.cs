namespace Pavuro.Client.Progression;

/// <summary>Passes high scores on to whoever asked for them.</summary>
public static class GamePassesHighScoreUpdateManager
{
    public static event Action<HighScoreDatas>? OnHighScoreUpdate;

    public static void UpdateHigscore(HighScoreDatas highScores) => OnHighScoreUpdate?.Invoke(highScores);
}
