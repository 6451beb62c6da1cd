namespace Pavuro.Client.Avatar;

/// <summary>The figure of the player at this machine.</summary>
public sealed class QBAvatarLocal(WorldObjectTable data, WorldObjectMap worldObjects)
    : QBAvatar(data, TemplatePool.Instance.QBLocalAvatarTemplate, worldObjects)
{
    public override void Initialize()
    {
        base.Initialize();
        SetNetworkObject(true);
    }

    /// <param name="becauseOfServer">The server has thrown it out.</param>
    public void LeaveVehicle(bool becauseOfServer) => OnLeaveVehicle();
}
