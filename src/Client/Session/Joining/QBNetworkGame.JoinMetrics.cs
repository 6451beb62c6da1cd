/*
 * Reports a completed join to the statistics: the join state, the session type and the times since
 * up to three start marks. HandleActorReadyMetric reads the clock once and passes that value to
 * PostJoinTime for each mark, so the three times have the same end. PostJoinTime then decides for
 * itself whether a time is usable.
 */
namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>In ms. After longer joins, the device was probably asleep, so they aren't counted.</summary>
    const float MaxJoinTime = 250000;

    void HandleActorReadyMetric()
    {
        StatsWrapper.Count(QBGameControllerBase.JoinState.ToString(), 1);
        double now = (DateTime.UtcNow - DateTime.UnixEpoch).TotalMilliseconds;
        if (QBGameControllerBase.LoadStats is { } marks)
        {
            PostJoinTime("CompleteJoinTime", marks.DOMReady, now, isLogged: true);
            PostJoinTime("JoinAndInitializationTime", marks.PluginInit, now, isLogged: true);
            PostJoinTime("JoinTime", marks.GameStartTime, now, isLogged: false);
        }
        string tourist = QBGameControllerBase.IsTouristSession ? "Tourist" : "";
        StatsWrapper.Count($"SessionType.{tourist}{GameType}", 1);
        if (QBGameControllerBase.GameSessionData is { embedded: true })
            StatsWrapper.Count($"SessionType.{tourist}Embedded{GameType}", 1);
        OperationRequestSender.IncrementStatRequest(IncrementStatRequestType.JoinCompleted, 0);
    }

    static void PostJoinTime(string name, double mark, double now, bool isLogged)
    {
        // Marks are in ms since 1970, like now. Without this check, a mark of 0 would give the
        // time since 1970.
        if (mark <= 0)
            return;
        float duration = (float)(now - mark);
        if (isLogged)
            Log.Info($"{name} {duration}");
        // Both limits are excluded: 249999 is counted, 250000 isn't. Dropped times can still
        // appear in the log, which is written before.
        if (duration is <= 0 or >= MaxJoinTime)
            return;
        StatsWrapper.Value(name, duration);
        StatsWrapper.Value($"{name}.{QBGameControllerBase.GameMode}", duration);
    }
}
