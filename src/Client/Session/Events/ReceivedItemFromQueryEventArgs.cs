namespace Pavuro.Client.Session;

/// <summary>World objects that somebody asked for and that don't stand in the world.</summary>
public sealed class ReceivedItemFromQueryEventArgs(BytePacker pavuroData, int instigatorActorNumber) : EventArgs
{
    /// <summary>A world package.</summary>
    public BytePacker PavuroData { get; } = pavuroData;

    /// <summary>Who asked.</summary>
    public int InstigatorActorNumber { get; } = instigatorActorNumber;
}
