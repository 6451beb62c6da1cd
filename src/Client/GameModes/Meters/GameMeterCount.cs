using Pavuro.Client.Session;

namespace Pavuro.Client.GameModes;

/// <summary>How much of what it takes to win the player has: 3/10. Where teams play, how much each of them has.</summary>
public sealed class GameMeterCount : GameMeterBase
{
    static readonly QBTeam[] colors = [QBTeam.Blue, QBTeam.Red, QBTeam.Green, QBTeam.Yellow];

    WinningCondition? condition;
    (int? Count, int Limit)? shown;

    // The template fills these in.

    /// <summary>In such games it is to be seen.</summary>
    public WinningConditionType Type { get; set; }

    public Text? CountText { get; set; }

    /// <summary>One for each team that there can be.</summary>
    public List<TeamScore> Teams { get; set; } = [];

    protected override bool IsWanted => condition is not null;

    protected internal override void OnRulesChanged(WinningCondition[] played) =>
        condition = Array.Find(played, condition => WinningConditionControl.TypeOf(condition) == Type);

    protected override void UpdateValue()
    {
        bool areTeams = QBGameControllerBase.Game.TeamManager.TeamCount > 1;
        ShowTeams(areTeams);
        int? count = areTeams ? null : WinningConditionControl.GetScore(condition!.GameStatCounterType);
        if (shown == (count, condition!.Limit))
            return;
        if (count > 0 && shown is { } before && before.Count != count)
            ExecuteEffects();
        shown = (count, condition.Limit);
        Span<char> text = stackalloc char[24];
        int length = count is { } own ? Digits.Write(text, 0, own, "0") : 0;
        CountText!.Write(text[..Digits.Write(text, length, condition.Limit, "/0")]);
    }

    /// <summary>The player's own stands first.</summary>
    void ShowTeams(bool areTeams)
    {
        var (game, own, next) = (QBGameControllerBase.Game, QBGameControllerBase.LocalPlayer.Team, 0);
        if (areTeams && game.TeamManager.IsTeamActive(own))
            Show(own);
        foreach (var team in colors)
            if (areTeams && team != own && game.TeamManager.IsTeamActive(team))
                Show(team);
        for (; next < Teams.Count; next++)
            Teams[next].Object.SetActive(false);

        void Show(QBTeam team)
        {
            var chip = Teams[next++];
            chip.Object.SetActive(true);
            int score = game.GameStatCounterManager.GetTeamCount(condition!.GameStatCounterType, team);
            if (chip.Show(team, score) && score > 0)
                ExecuteEffects();
        }
    }
}
