/*
 * Hands event handlers the created world object itself, not its id.
 */
namespace Pavuro.Client.World;

public sealed class WorldObjectCreatedEventArgs(QBWorldObjectClient worldObject) : EventArgs
{
    public QBWorldObjectClient WorldObject { get; } = worldObject;
}
