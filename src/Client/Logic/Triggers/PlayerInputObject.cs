using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>
/// Base class of objects that players trigger, such as levers. The server decides whether one is firing: it outputs a signal then.
/// </summary>
public abstract class PlayerInputObject(WorldObjectTable data, WorldObjectMap worldObjects)
    : QBLogicObject(data, worldObjects), IIsLogicObjectFiringEventHandler
{
    protected bool IsFiring => InputSignalReceiver is PlayerInputLogic { IsFiring: true };

    /// <summary>
    /// Shows whether the object is firing. Called when the server has answered a player, and when the logic changes the object by itself:
    /// its time is over, or it starts again with a new round or new links.
    /// </summary>
    public abstract void OnIsFiringChanged(bool isFiring);

    /// <summary>Called when the server reports the current state again, because the local player's use had no effect.</summary>
    internal virtual void OnUseRejected()
    {
    }

    public sealed override void OnInputStateChanged() => OnIsFiringChanged(IsFiring);

    public sealed override void Reset() => OnIsFiringChanged(IsFiring);
}
