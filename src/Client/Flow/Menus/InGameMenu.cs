using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The menu over the paused game.</summary>
public sealed class InGameMenu : Component
{
    /// <summary>For who plays. The scene names it.</summary>
    public SceneObject? RespawnButton { get; set; }

    protected override void Update()
    {
        // Whoever chooses here steers nobody.
        QBInputWrapper.SuppressInGameInput();
        RespawnButton.OrNone()?.SetActive(QBGameControllerBase.SpawnRoleDataMediatorLocal?.SpawnRoleMode.Value == SpawnRoleModeType.Playing);
    }
}

/// <summary>Lets the player begin anew where he may.</summary>
public sealed class RespawnButton : Component
{
    public void Respawn()
    {
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
    }
}
