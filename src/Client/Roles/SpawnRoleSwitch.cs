using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;

namespace Pavuro.Client.Roles;

/// <summary>
/// Sits on a window in which the player chooses what he is: asks the server for it, and closes the window as soon as he is it.
/// </summary>
public sealed class SpawnRoleSwitch : Component
{
    SpawnRolesManager? awaited;

    /// <summary>Closes in place of the one on which it sits, with all that was opened out of it.</summary>
    public SceneObject? Window { get; set; }

    /// <summary>All windows over the game close, out of whichever it was opened.</summary>
    public bool ClosesAll { get; set; }

    /// <summary>The server hasn't answered yet.</summary>
    public bool IsWaiting => awaited is not null;

    /// <param name="team">For which he plays then.</param>
    public void Take(SpawnRole role, QBTeam team)
    {
        if (IsWaiting)
            return;
        var player = QBGameControllerBase.LocalPlayer;
        TeamMenu.Join(player, team);
        if (role.Id == player.SpawnRoleDataMediator.WoId.Value)
        {
            Play();
            Close();
            return;
        }
        if (player is QBLocalPlayerBuilder builder)
            builder.TryOutAs(role.Id, role.Tier);
        awaited = player.SpawnRolesManager;
        awaited.OnSpawnRoleActivated += OnActivated;
        awaited.OnSpawnRoleRefused += OnRefused;
        if (role.IsUsual)
            player.SetActiveSpawnRole(role.Id);
        else
            player.CreateSpawnRole(role.Id);
    }

    /// <summary>Out of the lobby, and back into the world if he had left it.</summary>
    internal static void Play()
    {
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        if (QBGameControllerBase.SpawnRoleDataMediatorLocal.SpawnRoleModeTypeWrapper.IsInMode(SpawnRoleModeType.Hidden))
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.EnterPlayingState();
    }

    protected override void OnDestroy() => Forget();

    void OnActivated(int avatar) => Close();

    void OnRefused()
    {
        Forget();
        FindAbove<IModalPopupCreator>()?.Create(TM._("You can't be this class now."), "");
    }

    void Close()
    {
        Forget();
        if (ClosesAll)
            FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu | UIGroupFlags.Popup);
        else
            FindAbove<IUIStack>()?.Close(Window.OrNone() ?? Object);
        MainCameraManager.Instance.OrNone()?.CamMaskMode = MaskMode.Default;
    }

    void Forget()
    {
        awaited?.OnSpawnRoleActivated -= OnActivated;
        awaited?.OnSpawnRoleRefused -= OnRefused;
        awaited = null;
    }
}
