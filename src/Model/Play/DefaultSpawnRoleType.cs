/*
 * Keys the map in SpawnRolesMetaData that gives the world object id for each default role.
 */
namespace Pavuro.Model;

public enum DefaultSpawnRoleType
{
    DefaultPlayModeSpawnRole = 0,
    BuildModeSpawnRole = 1,
}
