using Pavuro.Client.World;

namespace Pavuro.Client.SpawnRoles;

/// <summary>The parts of the place where a role is shown.</summary>
public sealed class QBAvatarSpawnRoleCreatorObject : ObjectTemplate
{
    /// <summary>Lies under the figure, in the colour of the team.</summary>
    public required TintObject SpawnPlate { get; set; }

    public required SceneObject UseInteractionRotator { get; set; }
}
