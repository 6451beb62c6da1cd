using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>Synchronizes the position of one world object between all clients.</summary>
public abstract class QBNetworkObject(QBWorldObjectClient worldObject)
{
    public QBWorldObjectClient WorldObject { get; } = worldObject;

    /// <summary>Whether there is nothing left to do.</summary>
    public abstract bool RemoveFromUpdate { get; }

    /// <summary>Called once a frame while playing.</summary>
    public abstract void Update(QBNetworkGame game);
}
