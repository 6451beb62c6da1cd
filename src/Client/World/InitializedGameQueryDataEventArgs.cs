namespace Pavuro.Client.World;

/// <summary>Objects that the server sent have been built.</summary>
public sealed class InitializedGameQueryDataEventArgs(QBWorldObject rootWO, int instigatorActorNumber) : EventArgs
{
    public QBWorldObject RootWO { get; } = rootWO;

    /// <summary>Who asked for them.</summary>
    public int InstigatorActorNumber { get; } = instigatorActorNumber;
}
