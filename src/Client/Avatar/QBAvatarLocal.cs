namespace Pavuro.Client.Avatar;

/// <summary>The figure that the player at this machine is while playing. So far only what the server's messages ask of it.</summary>
public abstract class QBAvatarLocal(WorldObjectTable data, ObjectTemplate template, WorldObjectMap worldObjects) : QBAvatar(data, template, worldObjects)
{
    /// <param name="becauseOfServer">The server has thrown it out.</param>
    public abstract void LeaveVehicle(bool becauseOfServer);
}
