namespace Pavuro.Client.Session;

/// <summary>Keeps what the server told on the way into the world, for whoever shows the way.</summary>
public static class JoinUIUpdater
{
    static QBEventCodes latestJoinEvent = QBEventCodes.RequestMaterials;

    public static Queue<QBEventCodes> JoinEventCodes { get; } = [];

    /// <summary>Once the world itself arrives, only one thing is still worth telling: that the player is in it.</summary>
    public static void UpdateJoinStateForUI(QBEventCodes code)
    {
        if (code == QBEventCodes.SyncronizePing || (latestJoinEvent == QBEventCodes.GameSnapshotData && code != QBEventCodes.SetActorReady))
            return;
        latestJoinEvent = code;
        JoinEventCodes.Enqueue(code);
    }

    /// <summary>Another join begins.</summary>
    public static void Reset()
    {
        latestJoinEvent = QBEventCodes.RequestMaterials;
        JoinEventCodes.Clear();
    }
}
