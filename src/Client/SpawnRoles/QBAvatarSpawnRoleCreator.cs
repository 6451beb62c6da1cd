namespace Pavuro.Client.SpawnRoles;

/// <summary>Describes a role that players can take. So far only what the server says about it.</summary>
public abstract class QBAvatarSpawnRoleCreator(WorldObjectTable data, ObjectTemplate template, WorldObjectMap worldObjects)
    : QBBlueprintBase(data, template, worldObjects)
{
    /// <summary>The role has another body.</summary>
    public abstract void UpdateAvatarBody(SpawnRoleBodySwitchData bodies);
}
