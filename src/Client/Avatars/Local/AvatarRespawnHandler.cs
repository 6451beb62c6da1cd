using Pavuro.Client.GameModes;
using Pavuro.Client.Session;

namespace Pavuro.Client.Avatars;

/// <summary>Chooses how the player respawns.</summary>
public sealed class AvatarRespawnHandler(QBAvatarLocal avatar)
{
    /// <summary>Whether the player becomes a spectating ghost until play is possible again. Only applies to the next respawn.</summary>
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
