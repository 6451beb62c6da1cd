using Pavuro.Client.Session;

namespace Pavuro.Client.World;

/// <summary>Keeps one world object's place alike on all clients.</summary>
public abstract class QBNetworkObject(QBWorldObjectClient worldObject)
{
    public QBWorldObjectClient WorldObject { get; } = worldObject;

    /// <summary>There is nothing left to do.</summary>
    public abstract bool RemoveFromUpdate { get; }

    /// <summary>Once a frame while playing.</summary>
    public abstract void Update(QBNetworkGame game);
}
