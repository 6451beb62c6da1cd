namespace Pavuro.Model;

/// <summary>A role has another body. In JSON it stands under these names.</summary>
public sealed class SpawnRoleBodySwitchData
{
    // In the object that describes the role.
    public int deletedBodyWoId = -1, addedBodyWoId = -1;

    // In the avatar that players get copies of.
    public int deletedProtoBodyWoId = -1, addedProtoBodyWoId = -1;

    public int spawnRoleCreatorWoId = -1;
}
