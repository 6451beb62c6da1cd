using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The menu over the paused game. Whoever chooses here steers nobody.</summary>
public sealed class InGameMenu : Component
{
    // He may have left the world to change his team, and come back without another one.
    protected override void OnEnable()
    {
        LobbyStateController.ShowAvatar();
        MainCameraManager.Instance.OrNone()?.Pedestal = null;
    }

    protected override void Update() => QBInputWrapper.SuppressInGameInput();
}

/// <summary>Lets the player begin anew where he may.</summary>
public sealed class RespawnButton : Component, IOffered
{
    /// <summary>For who plays.</summary>
    public bool IsOffered => QBGameControllerBase.LocalPlayerOrNone?.SpawnRoleDataMediator.SpawnRoleMode.Value == SpawnRoleModeType.Playing;

    /// <summary>The next round may begin while the menu is open.</summary>
    public bool IsExpected => true;

    public void Respawn()
    {
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
    }
}
