namespace Pavuro.Client.Avatar;

/// <summary>The figure that a player is in the world. So far only what the server's messages ask of it; it is being built here.</summary>
public abstract class QBAvatar(WorldObjectTable data, ObjectTemplate template, WorldObjectMap worldObjects) : QBBlueprintBase(data, template, worldObjects)
{
    /// <summary>It has left the vehicle in which it sat.</summary>
    public virtual void OnLeaveVehicle()
    {
    }
}
