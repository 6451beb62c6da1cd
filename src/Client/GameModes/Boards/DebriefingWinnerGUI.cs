using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Shows who has won, with their score and avatars.</summary>
public sealed class DebriefingWinnerGUI : Component
{
    /// <summary>The background pulses up to this brightness.</summary>
    const float Glow = 1.25f;

    public required Text WinnerText { get; set; }

    public required Text WinValueText { get; set; }

    /// <summary>The local player's score, if another player has won.</summary>
    public required Text OwnText { get; set; }

    /// <summary>Contains the score and its icon.</summary>
    public required SceneObject Score { get; set; }

    public required Text TimerText { get; set; }

    /// <summary>Optional further text.</summary>
    public required Text AdditionalInfo { get; set; }

    public required ImageAnimator Background { get; set; }

    public required ScoreIcons ScoreImages { get; set; }

    /// <summary>The score of each team. Replaces <see cref="WinValueText"/>.</summary>
    public List<TeamScore> TeamScores { get; set; } = [];

    /// <summary>If nobody has won alone, one for each contestant.</summary>
    public List<ContestantBand> Bands { get; set; } = [];

    public void Show(RoundResult result)
    {
        bool hasWon = result.Players.Contains(QBGameControllerBase.LocalPlayer),
            showsTeams = result is { IsTeamMode: true, IsTimed: false };
        var color = result.Teams is [var team] ? Styles.GetTeamColor(team, dark: false)
            : Styles.GetColor(result.HasWinner ? ColorStyle.TeamBlue : ColorStyle.BackgroundBlue);
        Background.SetColor(color, (color * Glow).WithAlpha(1));
        (WinnerText.Value, WinValueText.Value, TimerText.Value) =
            (result.WinnerText, result.HasWinner && !showsTeams ? result.ScoreText : "", "");
        OwnText.Value = result.HasWinner && !hasWon && !showsTeams ? TM.GetTextWithValues("You: {0}", result.OwnScoreText) : "";
        OwnText.Object.SetActive(OwnText.Value.Length > 0);
        AdditionalInfo.Object.SetActive(false);
        if (result.SearchTime > 0)
            SetAdditionalInformation(DescribeSearch(result.SearchTime));
        Score.SetActive(result.HasWinner && result.Contestants.Count == 0);
        ScoreImages.Show(result.Counts);
        for (int i = 0; i < TeamScores.Count; i++)
        {
            bool isShown = showsTeams && i < result.TeamScores.Count;
            TeamScores[i].Object.SetActive(isShown);
            if (isShown)
                TeamScores[i].Show(result.TeamScores[i].Team, result.TeamScores[i].Score);
        }
        for (int i = 0; i < Bands.Count; i++)
        {
            bool isShown = i < result.Contestants.Count;
            Bands[i].Object.SetActive(isShown);
            if (isShown)
                Bands[i].Show(result.Contestants[i], result.Counts, i);
        }
    }

    /// <summary>The player's time, and the crystals gained in the round.</summary>
    static string DescribeSearch(int milliseconds)
    {
        string time = $"{TM._("Your time")}: {QBRoundCube.MakeTimeIntoText(milliseconds)}";
        return GamePassesManager.GainedInRound is > 0 and var crystals ? $"{time} · {TM._("Crystals")}: +{crystals}" : time;
    }

    /// <summary>Shown in addition to the other texts.</summary>
    /// <param name="info">If empty, the text isn't changed.</param>
    public void SetAdditionalInformation(string info)
    {
        if (info.Length == 0)
            return;
        AdditionalInfo.Value = info;
        AdditionalInfo.Object.SetActive(true);
    }
}

/// <summary>One contestant's part of the poster, with color, name and score.</summary>
public sealed class ContestantBand : Component
{
    public required Image Background { get; set; }

    public required Text Name { get; set; }

    public required Text Score { get; set; }

    public required ScoreIcons ScoreImages { get; set; }

    /// <param name="place">From left to right, starting at 0.</param>
    internal void Show(Contestant contestant, GameStatCounterType type, int place)
    {
        Background.Color = contestant.Team != QBTeam.None ? Styles.GetTeamColor(contestant.Team, dark: false)
            : Styles.GetColor(place % 2 == 0 ? ColorStyle.TeamBlue : ColorStyle.BackgroundBlue);
        (Name.Value, Score.Value) = (contestant.Name, contestant.Score);
        Name.Color = Score.Color = TeamScore.TextColorOn(Background.Color);
        foreach (var icon in ScoreImages.Icons.Values)
            icon.Get<Image>()!.Color = Score.Color;
        ScoreImages.Show(type);
    }
}
