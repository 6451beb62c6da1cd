namespace Pavuro.Client.Avatar;

/// <summary>The figure of the player at this machine.</summary>
public sealed partial class QBAvatarLocal(WorldObjectTable data, WorldObjectMap worldObjects)
    : QBAvatar(data, TemplatePool.Instance.QBLocalAvatarTemplate, worldObjects)
{
    /// <summary>Builders have it too, for when they try their worlds out.</summary>
    public override void Initialize()
    {
        base.Initialize();
        SceneObject.Get<AvatarLocal>()?.Initialize(this);
        if (QBGameControllerBase.GameMode == QBGameMode.Play)
            ShowWorld();
    }

    /// <param name="becauseOfServer">The server has thrown it out.</param>
    public void LeaveVehicle(bool becauseOfServer) => OnLeaveVehicle();
}
