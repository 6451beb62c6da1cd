/*
 * Runs the figure of the player at this machine and copies its mode and health to whoever receives
 * the data of his current role. Initialize adds the walking component and leaves the object
 * inactive. Activate then stores the receiver, restores the network object if needed, places the
 * figure and switches it on. SetMode and ShowHealth write to the shared variables and to that
 * receiver, until DeActivate drops it.
 */
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>The figure of the player at this machine. It sleeps until it is the one that he plays.</summary>
[Kind(WorldObjectType.PlayModeAvatar, FigureOf.ThisPlayer)]
public sealed class QBAvatarLocal(WorldObjectTable data, WorldObjectMap worldObjects) : QBAvatar(data, worldObjects), ISpawnRoleLocal
{
    WalkingAvatar? walking;
    SpawnRoleDataReceiver? spawnRoleDataReceiver;
    string currAnim = "";

    /// <summary>
    /// Zero until Initialize has added the walking component, and while that has no motor.
    /// </summary>
    public override Vector3 VelocityRelative => walking.OrNone()?.Motor.OrNone()?.Velocity ?? Vector3.Zero;

    public override bool IsOnFoot => walking.OrNone()?.Motor.OrNone() is { Grounded: true };

    protected override bool IsLocal => true;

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
        // Stored before ShowHealth and SetMode run, since both write through this field and would
        // otherwise skip the new receiver.
        spawnRoleDataReceiver = receiver;
        receiver.WoId.Value = Id;
        ShowHealth(AvatarInteractable.MaxHealth);
        // Who has just come is in the lobby, and nobody sees him there.
        SetMode(idFrom == Id ? SpawnRoleModeType.Hidden : SpawnRoleModeType.Playing);
        UnSuspend();
        (WorldPosition, WorldRotation) = (position, rotation);
        SceneObject.SetActive(true);
        walking.OrNone()?.Reset();
    }

    public void DeActivate(int idTo, SpawnRoleDataReceiver receiver)
    {
        spawnRoleDataReceiver = null;
        SceneObject.SetActive(false);
    }

    public void SetMode(SpawnRoleModeType mode)
    {
        SpawnRoleModeTypes.Value = (int)mode;
        spawnRoleDataReceiver?.SpawnRoleMode.Value = mode;
    }

    public void ShowHealth(float health)
    {
        Health.Value = health;
        spawnRoleDataReceiver?.Health.Value = health;
    }

    /// <summary>Takes up a movement, here and for the others.</summary>
    public void SetAnimation(string animationState)
    {
        // A repeated state stops here, so the time stamp stays that of the movement's beginning.
        if (animationState == currAnim)
            return;
        currAnim = animationState;
        Animation.Value = new DataDictionary { ["state"] = animationState, ["timeStamp"] = QBNetworkGame.ServerTimeInMilliSeconds };
    }

    public void Suspend() => RemoveNetworkObject();

    public void UnSuspend()
    {
        // Activate comes through here each time, so a network object that already exists is kept.
        if (QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(Id) is null)
            SetNetworkObject(true);
    }

    /// <param name="becauseOfServer">The server has thrown it out.</param>
    public void LeaveVehicle(bool becauseOfServer) => OnLeaveVehicle();
}
