using Pavuro.Client.World;

namespace Pavuro.Client.Roles;

/// <summary>The parts of an object that defines a class.</summary>
public sealed class QBAvatarSpawnRoleCreatorObject : ObjectTemplate
{
    /// <summary>The plate under the avatar, in the team's color.</summary>
    public required TintObject SpawnPlate { get; set; }

    public required SceneObject UseInteractionRotator { get; set; }
}
