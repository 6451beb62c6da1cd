namespace Pavuro.Client.Session;

/// <summary>Keeps what the server told on the way into the world, for whoever shows the way.</summary>
public static class JoinUIUpdater
{
    public static Queue<QBEventCodes> JoinEventCodes => SessionState.Get<Told>().Codes;

    /// <summary>Once the world itself arrives, only one thing is still worth telling: that the player is in it.</summary>
    public static void UpdateJoinStateForUI(QBEventCodes code)
    {
        var told = SessionState.Get<Told>();
        if (code == QBEventCodes.SyncronizePing || (told.Latest == QBEventCodes.GameSnapshotData && code != QBEventCodes.SetActorReady))
            return;
        told.Latest = code;
        told.Codes.Enqueue(code);
    }

    /// <summary>Another join begins.</summary>
    public static void Reset() => SessionState.Set(new Told());

    sealed class Told
    {
        public readonly Queue<QBEventCodes> Codes = [];
        public QBEventCodes Latest = QBEventCodes.RequestMaterials;
    }
}
