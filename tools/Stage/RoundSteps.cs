/*
 * Gives scripts the state of the round, the team and the scores, and lets them change the team.
 * Values and conditions read the current game at each query, so nothing is kept here between
 * calls. A team change is only requested, and the step then waits until the local player shows the
 * new team.
 */
using System.Collections;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Model;

namespace Pavuro.Stage;

/// <summary>Script steps for rounds, teams and scores.</summary>
static class RoundSteps
{
    static QBNetworkGame Game => QBGameControllerBase.Game;

    static QBGameStateType Phase => Game.NetworkGameStateListener.CurrentGameState;

    internal static void Register()
    {
        StageSteps.Register("team", (_, words) => ChangeTeam(words.Word(1)));
        StageSteps.Conditions["round"] = () => Phase == QBGameStateType.Round;
        StageSteps.Conditions["roundend"] = () => Phase == QBGameStateType.RoundEnded;
        StageSteps.Values["round"] = () => $"{Phase}, {Game.NetworkGameStateListener.CountdownInSeconds} s left";
        StageSteps.Values["team"] = () => QBGameControllerBase.LocalPlayer.Team.ToString();
        // Scores for the current goals, of all players and of all teams.
        StageSteps.Values["scores"] = Scores;
        // Of the last round.
        StageSteps.Values["winner"] = () => Game.LastRoundResult is { } result ? $"{result.WinnerText} {result.ScoreText}" : "nobody yet";
    }

    static string Scores()
    {
        var all = WinningConditionControl.All.Select(played =>
        {
            var type = played.GameStatCounterType;
            var players = Game.Players.Select(player => $"{player.Name} {Written(player.GetGameStat(type), type)}");
            var teams = Game.TeamManager.GetTeamDatas(type).Select(team => $"{team.Team} {Written(team.Score, type)}");
            // Sorted by text, so the order follows names and not scores. Teams come after the
            // players, and only in a team mode, for example "Mia 3, One 5, Red 8".
            return $"{type}: {string.Join(", ", players.Order().Concat(played.IsTeamMode ? teams.Order() : []))}";
        }).ToArray();
        return all.Length > 0 ? string.Join("; ", all) : "nothing to win here";
    }

    static string Written(int score, GameStatCounterType type) => WinningConditionControl.MakeIntoScoreText(score, type);

    // team Red
    static IEnumerator ChangeTeam(string name)
    {
        // TryParse is case-sensitive but also takes numbers, so a parsed value still has to be an
        // active team of this game.
        if (!Enum.TryParse<QBTeam>(name, out var team) || !Game.TeamManager.IsTeamActive(team))
            throw new StageException($"there is no team \"{name}\" here.");
        QBGameControllerBase.OperationRequests.SetTeam(team);
        // Without a yield in this method, the check and the request run as soon as it is called,
        // not when the result is first advanced.
        return StageSteps.WaitFor(() => QBGameControllerBase.LocalPlayer.Team == team, "the server rejected the team.");
    }
}
