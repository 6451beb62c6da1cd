using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Waits until the server has switched the builder to another avatar. Meanwhile the editor is locked.</summary>
public abstract class ESWaitForAvatar : ESStateBase
{
    bool isThere;
    double start;

    protected static QBLocalPlayerBuilder Player => (QBLocalPlayerBuilder)QBGameControllerBase.LocalPlayer;

    protected abstract EditorEvent Next { get; }

    protected override void Enter(EditorStateMachine machine)
    {
        (isThere, start) = (false, Time.Real);
        Player.SpawnRolesManager.OnSpawnRoleActivated += OnActivated;
        Ask(machine);
        machine.LockState = true;
    }

    protected override void Execute(EditorStateMachine machine)
    {
        machine.LockState = !isThere && Time.Real - start < EditorWorldObjectCreation.ResponseTimeout;
        if (isThere)
            machine.Event = Next;
    }

    protected override void Exit(EditorStateMachine machine) => Player.SpawnRolesManager.OnSpawnRoleActivated -= OnActivated;

    protected abstract void Ask(EditorStateMachine machine);

    /// <summary>Whether this is the requested avatar. Others may arrive first.</summary>
    protected abstract bool IsRight(int avatar);

    void OnActivated(int avatar) => isThere |= IsRight(avatar);
}

/// <summary>Waits for the avatar for playtesting: the last selected class, or the default avatar.</summary>
public sealed class ESWaitForPlayModeAvatar : ESWaitForAvatar
{
    protected override EditorEvent Next => EditorEvent.ESWalkMode;

    protected override bool IsRight(int avatar) => avatar != Player.BuildModeSpawnRoleId;

    protected override void Ask(EditorStateMachine machine)
    {
        var (team, teams) = (Player.Team, QBGameControllerBase.Game.TeamManager);
        // The builder has no team if there was none for a while.
        if (!teams.IsTeamActive(team) && teams.GetTeamList() is [var first, ..])
            QBGameControllerBase.OperationRequests.SetTeam(team = first);
        if (FindRole(team) is not { } role)
        {
            Player.SetToDefaultPlayModeSpawnRole();
            return;
        }
        Player.CreateSpawnRole(role.Id, () =>
        {
            // The builder may have stopped waiting.
            if (machine.CurEvent == StateType)
                Player.SetToDefaultPlayModeSpawnRole();
        });
    }

    /// <summary>The selected class. If players can only start with a single class, it is that one.</summary>
    static QBAvatarSpawnRoleCreator? FindRole(QBTeam team)
    {
        if (Registry.GetWorldObjectClient(Player.EnterPlayStateData.SelectedSpawnRoleCreator) is QBAvatarSpawnRoleCreator chosen)
            return chosen;
        var teams = QBGameControllerBase.Game.TeamManager;
        return teams.TeamCount < 2 && teams.GetOnlySpawnPointsForTeam(team) is [QBAvatarSpawnRoleCreator only] ? only : null;
    }
}

/// <summary>Handles the class that builders use for playtesting.</summary>
static class Playtest
{
    /// <summary>Camera position relative to the avatar's feet, in meters.</summary>
    const float Distance = 3, Height = 1;

    /// <summary>Selects the class, and also gives the builder the required team and tier.</summary>
    public static void ChooseRole(QBAvatarSpawnRoleCreator role)
    {
        var player = (QBLocalPlayerBuilder)QBGameControllerBase.LocalPlayer;
        player.TryOutAs(role.Id, role.Tier);
        if (role.Team != QBTeam.None && role.Team != player.Team)
            QBGameControllerBase.OperationRequests.SetTeam(role.Team);
    }

    /// <summary>Moves the builder in front of a class's avatar.</summary>
    /// <param name="aside">Offset of the point that the camera looks at.</param>
    public static bool StandBefore(QBAvatarSpawnRoleCreator role, Vector3 aside = default)
    {
        if (QBGameControllerBase.MainCameraManager.CurrentCamera.OrNull() is not JetPackCamera eyes)
            return false;
        eyes.FocusOnPointFromAvatarPosition(role.WorldPivot + aside,
            role.WorldPosition + Distance * role.Transform.Forward + Height * role.Transform.Up);
        return true;
    }
}

/// <summary>The builder is playtesting. The editor is disabled until they return.</summary>
public sealed class ESWalkMode : ESStateBase
{
    protected override void Enter(EditorStateMachine machine)
    {
        machine.SceneObject.FindAbove<IEditModeController>()?.DisableEditMode();
        LeaveGroups(machine);
        DrawPlane.HideDrawPlane();
        Registry.RootGroup.PlayModeInitialize();
        if (QBGameControllerBase.LocalPlayer.PlayAvatar is { } avatar)
            MoveOut(avatar);
        HandleEnterPlayInEditMode();
    }

    /// <summary>Opens the lobby if the previous team or class is no longer available.</summary>
    public static void HandleEnterPlayInEditMode()
    {
        if (!MustChoose)
            return;
        // Players select their team and class in the lobby.
        QBGameControllerBase.GameEventManager.GameState.OnEnableLobbyState.All?.Invoke();
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
    }

    /// <summary>Whether the previous team or class was removed.</summary>
    static bool MustChoose
    {
        get
        {
            var (player, teams) = ((QBLocalPlayerBuilder)QBGameControllerBase.LocalPlayer, QBGameControllerBase.Game.TeamManager);
            var (team, role, before) = player.EnterPlayStateData;
            bool isRoleThere = role == -1 || !Registry.WorldObjects.Values.Any(wo => wo is QBAvatarSpawnRoleCreator)
                || Registry.Contains(role);
            return !isRoleThere && before != player.DefaultSpawnRoleId
                || team != QBTeam.None && teams.TeamCount > 1 && !teams.IsTeamActive(team);
        }
    }

    /// <summary>
    /// Moves the avatar if something is in its way: to where the builder's eyes were, or else above it. Builders can fly through objects,
    /// and in low rooms, their feet are below the floor.
    /// </summary>
    static void MoveOut(QBAvatarLocal avatar)
    {
        var (place, body) = (avatar.WorldPosition, avatar.RigidBody.Controller);
        if (!body.OverlapCheckCollision(place + body.Center))
            return;
        // The eyes of builders are a meter above the middle of the body.
        var atEyes = place + Vector3.UnitY;
        avatar.SetTransform(body.HasRoomAt(atEyes + body.Center) ? atEyes : body.FindRoomAbove(place), avatar.WorldRotation);
    }
}

/// <summary>Waits for the builder's avatar after playtesting.</summary>
public sealed class ESWaitForBuildModeAvatar : ESWaitForAvatar
{
    protected override EditorEvent Next => EditorEvent.ESTerrainEdit;

    protected override bool IsRight(int avatar) => avatar == Player.BuildModeSpawnRoleId;

    protected override void Ask(EditorStateMachine machine)
    {
        Player.EnterPlayStateData = Player.EnterPlayStateData with { SelectedTeam = Player.Team, PreviousSpawnRoleId = Player.WoId };
        Player.SetToBuildModeSpawnRole();
    }

    protected override void Exit(EditorStateMachine machine)
    {
        base.Exit(machine);
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.SetToEditMode();
        Player.ResetCheckpoint();
        Registry.RootGroup.PlayModeInitialize();
        View.CamMaskMode = MaskMode.Default;
        Input.CursorVisible = true;
        machine.SceneObject.FindAbove<IEditModeController>()?.EnterBuildMode();
        LeaveAvatar();
    }

    /// <summary>The builder returns where the class's avatar is. Moves them out of it.</summary>
    static void LeaveAvatar()
    {
        const float Inside = 2;
        if (Registry.GetWorldObjectClient(Player.EnterPlayStateData.SelectedSpawnRoleCreator) is QBAvatarSpawnRoleCreator role
            && Registry.GetWorldObjectClient(Player.WoId) is { } builder
            && Vector3.Distance(builder.WorldPosition, role.WorldPosition) < Inside)
            Playtest.StandBefore(role);
    }
}
