/*
 * Numbers two spawn roles; an unset value equals DefaultPlayModeSpawnRole, 0.
 */
namespace Pavuro.Client.SpawnRoles;

public enum DefaultSpawnRoleType
{
    DefaultPlayModeSpawnRole = 0,
    BuildModeSpawnRole = 1,
}
