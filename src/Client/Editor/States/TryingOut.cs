using Pavuro.Client.Avatar;
using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>The builder is about to become another of his avatars: the server has been asked, and he waits for it.</summary>
public abstract class ESWaitForAvatar : ESStateBase
{
    bool isThere;

    protected static QBLocalPlayerBuilder Player => (QBLocalPlayerBuilder)QBGameControllerBase.LocalPlayer;

    protected abstract EditorEvent Next { get; }

    protected override void Enter(EditorStateMachine machine)
    {
        isThere = false;
        Player.SpawnRolesManager.OnSpawnRoleActivated += OnActivated;
        Ask();
    }

    protected override void Execute(EditorStateMachine machine)
    {
        if (isThere)
            machine.Event = Next;
    }

    protected override void Exit(EditorStateMachine machine) => Player.SpawnRolesManager.OnSpawnRoleActivated -= OnActivated;

    protected abstract void Ask();

    /// <summary>Whether it is the avatar that was asked for: others may come before.</summary>
    protected abstract bool IsRight(int avatar);

    void OnActivated(int avatar) => isThere |= IsRight(avatar);
}

/// <summary>He is going to play in his world, in the role that he chose last, or as himself.</summary>
public sealed class ESWaitForPlayModeAvatar : ESWaitForAvatar
{
    protected override EditorEvent Next => EditorEvent.ESWalkMode;

    protected override bool IsRight(int avatar) => avatar != Player.BuildModeSpawnRoleId;

    protected override void Ask()
    {
        Player.SpawnRolesManager.OnSpawnRoleRefused += Player.SetToDefaultPlayModeSpawnRole;
        if (FindRole() is { } role)
        {
            TryingOut.ChooseRole(role);
            Player.CreateSpawnRole(role.Id);
        }
        else
        {
            Player.SetToDefaultPlayModeSpawnRole();
        }
    }

    protected override void Exit(EditorStateMachine machine)
    {
        base.Exit(machine);
        Player.SpawnRolesManager.OnSpawnRoleRefused -= Player.SetToDefaultPlayModeSpawnRole;
    }

    /// <summary>Where nobody can start but in a single role, it is that one.</summary>
    static QBAvatarSpawnRoleCreator? FindRole()
    {
        if (Registry.GetWorldObjectClient(Player.EnterPlayStateData.SelectedSpawnRoleCreator) is QBAvatarSpawnRoleCreator chosen)
            return chosen;
        var teams = QBGameControllerBase.Game.TeamManager;
        return teams.TeamCount < 2 && teams.GetOnlySpawnPointsForTeam(Player.Team) is [QBAvatarSpawnRoleCreator only] ? only : null;
    }
}

/// <summary>What the builder plays as when he tries his world out.</summary>
static class TryingOut
{
    /// <summary>From a figure's feet to the builder's eyes, in metres.</summary>
    const float Distance = 3, Height = 1;

    /// <summary>He gets the team and the tier that it takes, too.</summary>
    public static void ChooseRole(QBAvatarSpawnRoleCreator role)
    {
        var player = (QBLocalPlayerBuilder)QBGameControllerBase.LocalPlayer;
        player.TryOutAs(role.Id, role.Tier);
        if (role.Team != QBTeam.None && role.Team != player.Team)
            QBGameControllerBase.OperationRequests.SetTeam(role.Team);
    }

    /// <summary>The builder comes to stand before a role's figure.</summary>
    /// <param name="aside">How far beside it he looks.</param>
    public static bool StandBefore(QBAvatarSpawnRoleCreator role, Vector3 aside = default)
    {
        if (QBGameControllerBase.MainCameraManager.CurrentCamera.OrNone() is not JetPackCamera eyes)
            return false;
        eyes.FocusOnPointFromAvatarPosition(role.WorldPivot + aside,
            role.WorldPosition + Distance * role.Transform.Forward + Height * role.Transform.Up);
        return true;
    }
}

/// <summary>He plays. The editor rests meanwhile: nothing here is called until he comes back.</summary>
public sealed class ESWalkMode : ESStateBase
{
    protected override void Enter(EditorStateMachine machine)
    {
        machine.SceneObject.FindAbove<IEditModeController>()?.DisableEditMode();
        machine.Selection.ExitGroupToRoot();
        DrawPlane.HideDrawPlane();
        Registry.RootGroup.PlayModeInitialize();
        if (QBGameControllerBase.LocalPlayer.PlayAvatar is { } avatar)
            LiftOut(avatar);
        var teams = QBGameControllerBase.Game.TeamManager;
        var team = QBGameControllerBase.LocalPlayer.Team;
        if (team != QBTeam.None && !teams.IsTeamActive(team) && teams.GetTeamList() is [var first, ..])
            QBGameControllerBase.OperationRequests.SetTeam(first);
        HandleEnterPlayInEditMode();
    }

    /// <summary>Who can't be what he was the last time chooses anew.</summary>
    public static void HandleEnterPlayInEditMode()
    {
        if (!MustChoose)
            return;
        // The lobby leads to the choice of team and role.
        QBGameControllerBase.GameEventManager.GameState.OnEnableLobbyState.All?.Invoke();
        QBGameControllerBase.GameEventManager.AvatarCommandsPlayMode.RemoveFromGame();
        QBGameControllerBase.PlayModeUI!.InLobbyState = true;
    }

    /// <summary>The team or the role that he had the last time is gone.</summary>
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

    /// <summary>Builders fly through everything. Who was inside something stands on it now.</summary>
    static void LiftOut(QBAvatarLocal avatar)
    {
        const int Highest = 60;
        var (place, body) = (avatar.WorldPosition, avatar.RigidBody.Controller);
        int up = 0;
        while (up < Highest && body.OverlapCheckCollision(place + body.Center + Vector3.UnitY * up))
            up++;
        if (up is > 0 and < Highest)
            avatar.SetTransform(place + Vector3.UnitY * up, avatar.WorldRotation);
    }
}

/// <summary>He goes on building.</summary>
public sealed class ESWaitForBuildModeAvatar : ESWaitForAvatar
{
    protected override EditorEvent Next => EditorEvent.ESTerrainEdit;

    protected override bool IsRight(int avatar) => avatar == Player.BuildModeSpawnRoleId;

    protected override void Ask()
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
        LeaveFigure();
    }

    /// <summary>Who has tried a role out began where its figure stands, and would be inside it now.</summary>
    static void LeaveFigure()
    {
        const float Inside = 2;
        if (Registry.GetWorldObjectClient(Player.EnterPlayStateData.SelectedSpawnRoleCreator) is QBAvatarSpawnRoleCreator role
            && Registry.GetWorldObjectClient(Player.WoId) is { } builder
            && Vector3.Distance(builder.WorldPosition, role.WorldPosition) < Inside)
            TryingOut.StandBefore(role);
    }
}
