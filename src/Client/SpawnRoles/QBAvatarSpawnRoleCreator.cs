using Pavuro.Client.World;

namespace Pavuro.Client.SpawnRoles;

/// <summary>Describes a role that players can take.</summary>
[Kind(WorldObjectType.AvatarSpawnRoleCreator)]
public sealed class QBAvatarSpawnRoleCreator(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects)
{
    /// <summary>The role has another body. Being built here.</summary>
    public void UpdateAvatarBody(SpawnRoleBodySwitchData bodies)
    {
    }
}
