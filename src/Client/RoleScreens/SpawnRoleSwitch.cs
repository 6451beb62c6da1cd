using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Flow;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.RoleScreens;

/// <summary>
/// Attached to windows in which players choose a class: requests it from the server and closes the window when the player has it.
/// </summary>
public sealed class SpawnRoleSwitch : Component
{
    SpawnRolesManager? awaited;

    /// <summary>If set, this window and all windows opened from it are closed instead.</summary>
    public SceneObject? Window { get; set; }

    /// <summary>Whether to close all windows over the game, regardless of where it was opened.</summary>
    public bool ClosesAll { get; set; }

    /// <summary>Whether the server hasn't responded yet.</summary>
    public bool IsWaiting => awaited is not null;

    /// <param name="team">The team that the player joins.</param>
    public void Take(SpawnRole role, QBTeam team)
    {
        if (IsWaiting)
            return;
        var player = QBGameControllerBase.LocalPlayer;
        TeamMenu.Join(player, team);
        // The player may have closed the menu after choosing another class, which the server hasn't confirmed yet.
        bool isChanging = player.PlayAvatar is { IsSuspended: true };
        if (role.Id == player.SpawnRoleDataMediator.WoId.Value && !isChanging)
        {
            Play();
            Close();
            return;
        }
        if (player is QBLocalPlayerBuilder builder)
            builder.TryOutAs(role.Id, role.Tier);
        awaited = player.SpawnRolesManager;
        awaited.OnSpawnRoleActivated += OnActivated;
        if (!role.IsUsual)
            player.CreateSpawnRole(role.Id, OnRefused);
        else if (isChanging)
            QBGameControllerBase.OperationRequests.SetActiveSpawnRole(role.Id);
        else
            player.SetActiveSpawnRole(role.Id);
    }

    /// <summary>Closes the lobby, and returns the player to the world if they had left it.</summary>
    internal static void Play()
    {
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        if (QBGameControllerBase.LocalPlayer.IsHidden)
            QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.EnterPlayingState();
    }

    protected override void OnDestroy() => Forget();

    void OnActivated(int avatar) => Close();

    void OnRefused()
    {
        // The player may have closed the window.
        if (!IsWaiting)
            return;
        Forget();
        FindAbove<IModalPopupCreator>()?.Create(TM._("You can't be this class now."), "");
    }

    void Close()
    {
        Forget();
        if (ClosesAll)
            FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu | UIGroupFlags.Popup);
        else
            FindAbove<IUIStack>()?.Close(Window.OrNull() ?? Object);
        MainCameraManager.Instance.OrNull()?.CamMaskMode = MaskMode.Default;
    }

    void Forget()
    {
        awaited?.OnSpawnRoleActivated -= OnActivated;
        awaited = null;
    }
}
