using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The menu above the paused game. Disables the player's controls.</summary>
public sealed class InGameMenu : Component
{
    // The player may have left the world to change teams, and returned without doing so.
    protected override void OnEnable()
    {
        LobbyStateController.ShowAvatar();
        MainCameraManager.Instance.OrNull()?.Pedestal = null;
    }

    protected override void Update() => QBInputWrapper.SuppressInGameInput();
}

/// <summary>Respawns the player, if possible.</summary>
public sealed class RespawnButton : Component, IConditionalButton
{
    /// <summary>Available during play.</summary>
    public bool IsAvailable => QBGameControllerBase.LocalPlayerOrNull?.IsAlive == true;

    /// <summary>The next round may begin while the menu is open.</summary>
    public bool IsExpected => true;

    public void Respawn()
    {
        // First, because players who die while a menu is open are asked whether to get up again.
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
    }
}
