/*
 * Switches another player's figure on and off as he changes roles, and hides it by his mode.
 * Initialize leaves the object inactive until Activate has placed it; DeActivate makes it inactive
 * again. Independently of that, changes of SpawnRoleModeTypes reach OnModeChange, which asks
 * ShowFigure to show the figure unless the Hidden flag is set.
 */
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>The figure of another player. It is seen while it is the one that he plays and he isn't in the lobby.</summary>
[Kind(WorldObjectType.PlayModeAvatar)]
public sealed class QBAvatarRemote(WorldObjectTable data, WorldObjectMap worldObjects) : QBAvatar(data, worldObjects), ISpawnRoleRemote
{
    AvatarRemoteMovementCalculator? movement;

    public override Vector3 VelocityRelative => movement.OrNone()?.VelocityEstimate ?? Vector3.Zero;

    protected override bool IsLocal => false;

    public override void Initialize()
    {
        base.Initialize();
        movement = SceneObject.Add(new AvatarRemoteMovementCalculator());
        SpawnRoleModeTypes.OnChange += OnModeChange;
        // Called once directly, because the subscription reports only later changes and the mode
        // may already hold Hidden.
        OnModeChange(SpawnRoleModeTypes.Value);
        SceneObject.SetActive(false);
        QBGameControllerBase.Game.QBPlayerContainer.GetPlayerUnsafe(OwnerActorNr)?.NotifyAvatarCreated(Id);
    }

    public void Activate(int idFrom, Vector3 position, Quaternion rotation)
    {
        (Position, Rotation) = (position, rotation);
        (QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(Id) as QBNetworkListener)?.SetToCurrentPosition();
        SceneObject.SetActive(true);
    }

    public void DeActivate(int idTo) => SceneObject.SetActive(false);

    void OnModeChange(object? mode) => ShowFigure(!IsInMode(SpawnRoleModeType.Hidden));
}
