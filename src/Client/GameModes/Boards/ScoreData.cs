using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>A line of a board: who has how much.</summary>
public sealed class ScoreData : Component
{
    public required Text PlacementText { get; set; }

    public required Text NameText { get; set; }

    public required Text ScoreText { get; set; }

    public required Image Background { get; set; }

    /// <summary>For members.</summary>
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
        MemberUI.SetActive(false);
        Background.Color = Styles.GetTeamColor(team, dark: false).WithAlpha(0.5f);
    }
}

/// <summary>Below a board: the player himself, when he isn't among those on it.</summary>
public sealed class LocalPlayerScore : Component
{
    public required ScoreData Row { get; set; }

    /// <summary>Lines of the board.</summary>
    public int ScoreBoardCount { get; set; }

    /// <summary>None for what the world is played for.</summary>
    public GameStatCounterType StatTypeToShow { get; set; }

    public void Activate()
    {
        var type = StatTypeToShow == GameStatCounterType.None
            ? WinningConditionControl.PrioritizedCondition?.GameStatCounterType ?? GameStatCounterType.None
            : StatTypeToShow;
        var player = QBGameControllerBase.LocalPlayer;
        int score = player.GetGameStat(type), place = WinningConditionNotificationManager.GetPlayerRanking(type, player.ActorNr, score);
        bool isShown = type != GameStatCounterType.None && place > ScoreBoardCount;
        Object.SetActive(isShown);
        if (!isShown)
            return;
        (Row.PlacementText.Value, Row.ScoreText.Value) = ($"{place}", WinningConditionControl.MakeIntoScoreText(score, type));
        Row.ShowPlayer(player);
    }
}
