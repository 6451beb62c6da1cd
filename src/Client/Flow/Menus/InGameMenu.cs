using Pavuro.Client.Avatar;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The menu over the paused game.</summary>
public sealed class InGameMenu : Component
{
    // The scene names these.

    /// <summary>For who plays.</summary>
    public SceneObject? RespawnButton { get; set; }

    /// <summary>For worlds with several teams.</summary>
    public SceneObject? TeamButton { get; set; }

    /// <summary>For worlds with roles and a single team.</summary>
    public SceneObject? RoleButton { get; set; }

    protected override void Update()
    {
        // Whoever chooses here steers nobody.
        QBInputWrapper.SuppressInGameInput();
        RespawnButton.OrNone()?.SetActive(QBGameControllerBase.SpawnRoleDataMediatorLocal?.SpawnRoleMode.Value == SpawnRoleModeType.Playing);
        TeamButton.OrNone()?.SetActive(QBGameControllerBase.Game.TeamManager.TeamCount > 1);
        RoleButton.OrNone()?.SetActive(SpawnRoleMenuButton.IsOffered);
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
