using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Avatar;

/// <summary>Decides how the player comes back.</summary>
public sealed class AvatarRespawnHandler(QBAvatarLocal avatar)
{
    /// <summary>He looks on until he may play again. Holds for the next time only.</summary>
    public bool ShouldRespawnAsGhost { private get; set; } = true;

    public void Respawn()
    {
        bool isInDebriefing = QBGameControllerBase.FlagDebriefingControl.IsInFlagDebriefing;
        if (ShouldRespawnAsGhost && isInDebriefing)
            return;
        avatar.SetMode(ShouldRespawnAsGhost ? AvatarRuntimeState.Ghost
            : isInDebriefing ? AvatarRuntimeState.TimeAttackFlagDebriefing
            : AvatarRuntimeState.Playing);
        ShouldRespawnAsGhost = true;
    }
}
