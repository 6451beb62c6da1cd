/*
 * Fills one row of a board for a player or a team, and decides whether the local player needs a
 * separate row. Name, member sign and background are set by the row itself, while place and score
 * are written by whoever owns the row. The size of the board has to be set before the separate row
 * is activated, because the place is compared with it.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>A row of a board.</summary>
public sealed class ScoreData : Component
{
    public required Text PlacementText { get; set; }

    public required Text NameText { get; set; }

    public required Text ScoreText { get; set; }

    public required Image Background { get; set; }

    /// <summary>Shown for members.</summary>
    public required SceneObject MemberUI { get; set; }

    public void ShowPlayer(QBPlayer player)
    {
        NameText.Value = player.Name;
        MemberUI.SetActive(player.SubscriptionRules.HasBenefit(SubscriptionBenefit.XPBoost));
        Background.Color = Styles.GetColor(player == QBGameControllerBase.LocalPlayer
            ? ColorStyle.LocalPlayerBackground
            : ColorStyle.TransparentLight);
    }

    public void ShowTeam(QBTeam team)
    {
        NameText.Value = QBGameControllerBase.Game.TeamManager.GetTeamName(team);
        // Turned off explicitly, so that the sign doesn't depend on the row's earlier state.
        MemberUI.SetActive(false);
        Background.Color = Styles.GetTeamColor(team, dark: false).WithAlpha(0.5f);
    }
}

/// <summary>Shows the local player below a board that doesn't include them.</summary>
public sealed class LocalPlayerScore : Component
{
    public required ScoreData Row { get; set; }

    /// <summary>The number of rows on the board.</summary>
    public int ScoreBoardCount { get; set; }

    /// <summary>None shows the score that decides the game.</summary>
    public GameStatCounterType StatTypeToShow { get; set; }

    public void Activate()
    {
        // Without a prioritized condition the type stays None, which hides the row below.
        var type = StatTypeToShow == GameStatCounterType.None
            ? WinningConditionControl.PrioritizedCondition?.GameStatCounterType ?? GameStatCounterType.None
            : StatTypeToShow;
        var player = QBGameControllerBase.LocalPlayer;
        int score = player.GetGameStat(type), place = WinningConditionNotificationManager.GetPlayerRanking(type, player.ActorNr, score);
        // With 5 rows on the board, place 5 hides this row and place 6 shows it.
        bool isShown = type != GameStatCounterType.None && place > ScoreBoardCount;
        Object.SetActive(isShown);
        if (!isShown)
            return;
        (Row.PlacementText.Value, Row.ScoreText.Value) = ($"{place}", WinningConditionControl.MakeIntoScoreText(score, type));
        Row.ShowPlayer(player);
    }
}
