namespace Pavuro.Client.GameModes;

/// <summary>A star to be collected. So far only what the server says about it.</summary>
public abstract class QBCollectible(WorldObjectTable data, ObjectTemplate template, WorldObjectMap worldObjects) : QBLogicObject(data, template, worldObjects)
{
    /// <summary>A player has taken it.</summary>
    public abstract void OnPickup(int actorNr);
}
