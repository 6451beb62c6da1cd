using Pavuro.Client.World;

namespace Pavuro.Client.SpawnRoles;

/// <summary>Describes a role that players can take.</summary>
[Kind(WorldObjectType.AvatarSpawnRoleCreator)]
public sealed class QBAvatarSpawnRoleCreator(WorldObjectTable data, WorldObjectMap worldObjects) : QBBlueprintBase(data, worldObjects)
{
    /// <summary>What it takes to be that role.</summary>
    public GamePassTier Tier => (GamePassTier)Data!.GetDataValue<int>("RequiredRank");

    /// <summary>The role has another body. Being built here.</summary>
    public void UpdateAvatarBody(SpawnRoleBodySwitchData bodies)
    {
    }
}
