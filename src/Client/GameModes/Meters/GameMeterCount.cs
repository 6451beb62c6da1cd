using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>The player's progress towards winning, for example 3/10. In games with teams, the score of each team.</summary>
public sealed class GameMeterCount : GameMeterBase
{
    /// <summary>If there are more ways to win, there is only space for the player's team and the best other one.</summary>
    const int MaxWaysForAll = 2;

    static readonly QBTeam[] colors = [QBTeam.Blue, QBTeam.Red, QBTeam.Green, QBTeam.Yellow];

    WinningCondition? condition;
    bool showsAll;
    (int? Count, int Limit)? shown;

    // Set by the template.

    /// <summary>Shown in games that can be won this way.</summary>
    public WinningConditionType Type { get; set; }

    public required Text CountText { get; set; }

    /// <summary>The icon of the score. Collected stars fly there.</summary>
    public required Rect Icon { get; set; }

    /// <summary>One for each possible team.</summary>
    public List<TeamScore> Teams { get; set; } = [];

    protected internal override bool TellsOfRound => true;

    protected override bool IsWanted => condition is not null;

    /// <summary>Null unless stars are counted.</summary>
    StarCounter? Stars => Type == WinningConditionType.Collectible ? QBGameControllerBase.GameOrNull?.Get<StarCounter>() : null;

    protected override void OnEnable() => Stars?.Goal = Icon;

    protected override void OnDisable() => Stars?.Goal = null;

    protected internal override void OnRulesChanged(WinningCondition[] played) =>
        (condition, showsAll) = (Array.Find(played, condition => WinningConditionControl.TypeOf(condition) == Type),
            played.Length <= MaxWaysForAll);

    protected override void UpdateValue()
    {
        bool areTeams = QBGameControllerBase.Game.TeamManager.TeamCount > 1;
        ShowTeams(areTeams);
        int? count = areTeams ? null : ScoreOf(QBGameControllerBase.LocalPlayer.Team);
        if (shown == (count, condition!.Limit))
            return;
        if (count > 0 && shown is { } before && before.Count != count)
            ExecuteEffects();
        shown = (count, condition.Limit);
        Span<char> text = stackalloc char[24];
        int length = count is { } own ? Digits.Write(text, 0, own, "0") : 0;
        CountText.Write(text[..Digits.Write(text, length, condition.Limit, "/0")]);
    }

    /// <summary>The player's team comes first.</summary>
    void ShowTeams(bool areTeams)
    {
        var (game, own, next) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer.Team, 0);
        if (areTeams && game.TeamManager.IsTeamActive(own))
            Show(own);
        QBTeam best = QBTeam.None;
        foreach (var team in colors)
        {
            if (!areTeams || team == own || !game.TeamManager.IsTeamActive(team))
                continue;
            if (showsAll)
                Show(team);
            else if (best == QBTeam.None || ScoreOf(team) > ScoreOf(best))
                best = team;
        }
        if (best != QBTeam.None)
            Show(best);
        for (; next < Teams.Count; next++)
            Teams[next].Object.SetActive(false);

        void Show(QBTeam team)
        {
            var chip = Teams[next++];
            chip.Object.SetActive(true);
            int score = ScoreOf(team);
            if (chip.Show(team, score) && score > 0)
                ExecuteEffects();
        }
    }

    /// <summary>Without teams, the player's own score.</summary>
    int ScoreOf(QBTeam team)
    {
        bool isOwn = team == QBGameControllerBase.LocalPlayer.Team;
        int score = isOwn ? WinningConditionControl.GetScore(condition!.GameStatCounterType)
            : QBGameControllerBase.Game.GameStatCounterManager.GetTeamCount(condition!.GameStatCounterType, team);
        return isOwn && Stars is { } stars ? Math.Max(0, score - stars.Coming) : score;
    }
}
