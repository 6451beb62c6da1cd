using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Notifies players when a player or team is about to win, or has achieved the best time.</summary>
public static class WinningConditionNotificationManager
{
    /// <summary>Seconds before the end of a round.</summary>
    internal static readonly int[] HurryUpAt = [10, 30, 60, 300];

    static readonly int[] warnAt = [1, 5, 15];

    static QBNetworkGame Game => QBGameControllerBase.Game;

    /// <summary>Called when a player's score has changed.</summary>
    /// <param name="conditions">All ways to win.</param>
    public static void UpdateNotification(WinningCondition[] conditions, int actorNumber, GameStatCounterType type, int count)
    {
        WinningCondition? played = null;
        foreach (var condition in conditions)
            if (condition.GameStatCounterType == type)
                played ??= condition;
        if (played is null || !Game.QBPlayerContainer.TryGetValue(actorNumber, out var player))
            return;
        int left = GetScoreLeftToWin(played, player, count);
        if (ShouldShowNotification(player, type, left, out var notice))
            SendNotification(notice, new()
            {
                [NotificationKey.Text] = WinningConditionControl.MakeIntoScoreText(left, type),
                [NotificationKey.Actor] = actorNumber,
                [NotificationKey.Statistic] = (int)type,
                [NotificationKey.Amount] = left,
            });
    }

    public static void SendNotification(NotificationType type, ParameterTable data) =>
        NotificationController.PushNotification(type, data, NotificationLifetime.High);

    /// <summary>Notifies players that little time is left in the round.</summary>
    /// <param name="timeLeft">In ms.</param>
    public static void HurryUp(int timeLeft) =>
        SendNotification(NotificationType.HurryUp,
            new() { [NotificationKey.TimeStamp] = QBNetworkGame.ServerTimeInMilliSeconds, [NotificationKey.Amount] = timeLeft });

    /// <summary>The best player has rank 1. Players with equal scores share a rank.</summary>
    public static int GetPlayerRanking(GameStatCounterType type, int actorNumber, int score) =>
        1 + Game.Players.Count(other =>
            other.ActorNr != actorNumber && GameStatCounterManager.IsNewScoreBetter(other.GetGameStat(type), score, type));

    /// <summary>Whether no other player has a better time.</summary>
    /// <param name="score">In ms.</param>
    public static bool IsFlagScoreBestInGame(int score, int actorNumber) =>
        GetPlayerRanking(GameStatCounterType.TimeAttackFlag, actorNumber, score) == 1;

    /// <summary>Empty if the player has left.</summary>
    public static string GetPlayerName(int actorNumber) =>
        Game.QBPlayerContainer.TryGetValue(actorNumber, out var player) ? player.Name : "";

    /// <summary>The name of the player, or of their team in games with teams.</summary>
    public static string GetContestantName(QBPlayer player) =>
        Game.TeamManager.TeamCount > 1 ? Game.TeamManager.GetTeamName(player.Team) : player.Name;

    /// <summary>The missing score in words, such as "5 KILLS LEFT!".</summary>
    internal static string GetLeftText(GameStatCounterType type, int left) => $"{left} " + (type, left > 1) switch
    {
        (GameStatCounterType.Collectible, false) => TM._("STAR LEFT!"),
        (GameStatCounterType.Collectible, true) => TM._("STARS LEFT!"),
        (_, false) => TM._("KILL LEFT!"),
        (_, true) => TM._("KILLS LEFT!"),
    };

    /// <summary>Whether it is the local player or a teammate.</summary>
    internal static bool IsOwn(QBPlayer player) => player == Game.LocalPlayer || player.IsOnSameTeam(Game.LocalPlayer);

    static bool IsTime(GameStatCounterType type) => type is GameStatCounterType.Flag or GameStatCounterType.TimeAttackFlag;

    /// <summary>Times are returned unchanged. In games with teams, the team's score counts.</summary>
    static int GetScoreLeftToWin(WinningCondition played, QBPlayer player, int count) => IsTime(played.GameStatCounterType) ? count
        : played.Limit - (played.IsTeamMode ? Game.GameStatCounterManager.GetTeamCount(played.GameStatCounterType, player.Team) : count);

    /// <summary>In time attack, players see their own result on a separate screen.</summary>
    static bool ShouldShowNotification(QBPlayer player, GameStatCounterType type, int left, out NotificationType notice)
    {
        notice = IsTime(type) ? NotificationType.FlagHighScore : NotificationType.WinningWarning;
        if (IsTime(type))
            return left != 0 && (type == GameStatCounterType.Flag || player != Game.LocalPlayer)
                && GetPlayerRanking(type, player.ActorNr, left) == 1;
        return warnAt.Contains(left);
    }
}
