namespace Pavuro.Client.Avatar;

/// <summary>The figure of the player at this machine. It sleeps until it is the one that he plays.</summary>
public sealed class QBAvatarLocal(WorldObjectTable data, WorldObjectMap worldObjects)
    : QBAvatar(data, TemplatePool.Instance.QBLocalAvatarTemplate, worldObjects), ISpawnRoleLocal
{
    WalkingAvatar? walking;

    public override void Initialize()
    {
        base.Initialize();
        SceneObject.SetActive(false);
        walking = SceneObject.Add(new WalkingAvatar { Owner = this });
        if (QBGameControllerBase.Game.QBPlayerContainer.GetPlayerUnsafe(OwnerActorNr) is { } player)
            player.NotifyAvatarCreated(Id);
    }

    public void Activate(int idFrom, SpawnRoleDataReceiver receiver, Vector3 position, Quaternion rotation)
    {
        receiver.WoId.Value = Id;
        UnSuspend();
        (WorldPosition, WorldRotation) = (position, rotation);
        SceneObject.SetActive(true);
        walking?.Reset();
    }

    public void DeActivate(int idTo, SpawnRoleDataReceiver receiver) => SceneObject.SetActive(false);

    public void Suspend() => RemoveNetworkObject();

    public void UnSuspend()
    {
        if (QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(Id) is null)
            SetNetworkObject(true);
    }

    /// <param name="becauseOfServer">The server has thrown it out.</param>
    public void LeaveVehicle(bool becauseOfServer) => OnLeaveVehicle();
}
