using Pavuro.Client.Avatar;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>Whom creatures and guns go after.</summary>
static class Prey
{
    /// <summary>Who can be hit, and isn't dead already.</summary>
    public static bool Is(QBWorldObjectClient wo) =>
        wo.SceneObject.IsActive && wo.InteractionDataHandlerBase.OrNone() is { Enabled: true }
            && (wo is not QBAvatar avatar || avatar.IsInMode(SpawnRoleModeType.Playing));
}
