using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.GameModes;

/// <summary>Tells everybody when somebody is about to win, or leads with his time.</summary>
public static class WinningConditionNotificationManager
{
    static readonly int[] warnAt = [1, 5, 15];

    static QBNetworkGame Game => QBGameControllerBase.Game;

    /// <summary>A player's count has changed.</summary>
    /// <param name="conditions">All that can be won.</param>
    public static void UpdateNotification(WinningCondition[] conditions, int actorNumber, GameStatCounterType type, int count)
    {
        WinningCondition? played = null;
        foreach (var condition in conditions)
            if (condition.GameStatCounterType == type)
                played ??= condition;
        if (played is null || !Game.QBPlayerContainer.TryGetValue(actorNumber, out var player))
            return;
        bool isTime = type is GameStatCounterType.Flag or GameStatCounterType.TimeAttackFlag;
        // Teams win together.
        int score = isTime ? count : played.Limit - (played.IsTeamMode ? Game.GameStatCounterManager.GetTeamCount(type, player.Team) : count);
        if (isTime ? IsBestTime(player, type, count) : warnAt.Contains(score))
            NotificationController.PushNotification(isTime ? NotificationType.FlagHighScore : NotificationType.WinningWarning, new ParameterTable
            {
                [NotificationKey.Text] = WinningConditionControl.MakeIntoScoreText(score, type),
                [NotificationKey.Actor] = actorNumber,
                [NotificationKey.Statistic] = (int)type,
                [NotificationKey.Amount] = score,
            }, NotificationLifetime.High);
    }

    /// <summary>Little is left of the round.</summary>
    /// <param name="timeLeft">In ms.</param>
    public static void HurryUp(int timeLeft) => NotificationController.PushNotification(NotificationType.HurryUp,
        new ParameterTable { [NotificationKey.TimeStamp] = QBNetworkGame.ServerTimeInMilliSeconds, [NotificationKey.Amount] = timeLeft }, NotificationLifetime.High);

    /// <summary>1 for who leads. Who has as much as another shares his place.</summary>
    public static int GetPlayerRanking(GameStatCounterType type, int actorNumber, int score) =>
        1 + Game.QBPlayerContainer.Values.Count(other => other.ActorNr != actorNumber && GameStatCounterManager.IsNewScoreBetter(other.GetGameStat(type), score, type));

    /// <summary>The player, or the team that he plays for.</summary>
    public static string GetContestantName(QBPlayer player) => Game.TeamManager.TeamCount > 1 ? Game.TeamManager.GetTeamName(player.Team) : player.UserProfileData.UserName;

    // Who runs against time himself sees his own on a screen of its own.
    static bool IsBestTime(QBPlayer player, GameStatCounterType type, int time) =>
        time != 0 && (type == GameStatCounterType.Flag || player != Game.LocalPlayer) && GetPlayerRanking(type, player.ActorNr, time) == 1;
}
