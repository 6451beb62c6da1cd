using Pavuro.Client.Avatars;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>Selects the targets of NPCs and sentry guns.</summary>
static class NpcTargets
{
    /// <summary>Whether an object can be hit and isn't dead.</summary>
    public static bool Is(QBWorldObjectClient wo) =>
        wo.SceneObject.IsActive && wo.InteractionDataHandlerBase.OrNull() is { Enabled: true }
            && (wo is not QBAvatar avatar || avatar.IsInMode(SpawnRoleModeType.Playing));
}
