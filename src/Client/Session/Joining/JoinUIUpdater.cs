namespace Pavuro.Client.Session;

/// <summary>Queues the events received while joining, so that the progress can be shown.</summary>
public static class JoinUIUpdater
{
    public static Queue<QBEventCodes> JoinEventCodes => SessionState.Get<Told>().Codes;

    /// <summary>After the world's data, the only relevant event is that the player has entered the world.</summary>
    public static void UpdateJoinStateForUI(QBEventCodes code)
    {
        var told = SessionState.Get<Told>();
        if (code == QBEventCodes.SyncronizePing || (told.Latest == QBEventCodes.GameSnapshotData && code != QBEventCodes.SetActorReady))
            return;
        told.Latest = code;
        told.Codes.Enqueue(code);
    }

    /// <summary>Called when another join begins.</summary>
    public static void Reset() => SessionState.Set(new Told());

    sealed class Told
    {
        public readonly Queue<QBEventCodes> Codes = [];
        public QBEventCodes Latest = QBEventCodes.RequestMaterials;
    }
}
