using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>The menu over the paused game. Of the buttons that say when they are offered it shows no others.</summary>
public sealed class InGameMenu : Component
{
    List<IOffered> offers = [];

    protected override void OnCreate() => offers = Object.GetAllBelow<IOffered>(includeInactive: true);

    protected override void Update()
    {
        // Whoever chooses here steers nobody.
        QBInputWrapper.SuppressInGameInput();
        foreach (var offer in offers)
            (offer as Component).OrNone()?.Object.SetActive(offer.IsOffered);
    }
}

/// <summary>Lets the player begin anew where he may.</summary>
public sealed class RespawnButton : Component, IOffered
{
    /// <summary>For who plays.</summary>
    public bool IsOffered => QBGameControllerBase.SpawnRoleDataMediatorLocal?.SpawnRoleMode.Value == SpawnRoleModeType.Playing;

    public void Respawn()
    {
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.KillSelf();
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
    }
}
