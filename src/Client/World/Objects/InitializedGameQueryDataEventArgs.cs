namespace Pavuro.Client.World;

/// <summary>Objects that the server sent have been built.</summary>
public sealed class InitializedGameQueryDataEventArgs(QBWorldObjectClient? rootWO, int instigatorActorNumber) : EventArgs
{
    /// <summary>Leads to all others; null when nothing came.</summary>
    public QBWorldObjectClient? RootWO { get; } = rootWO;

    /// <summary>Who asked for them.</summary>
    public int InstigatorActorNumber { get; } = instigatorActorNumber;
}
