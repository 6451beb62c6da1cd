using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>Where the avatar begins, and how it is then.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>Puts the avatar somewhere else.</summary>
    public void SetTransform(Vector3 position, Quaternion rotation)
    {
        (WorldPosition, WorldRotation) = (position, inputController.Rotation = rotation);
        RigidBody.Reset();
        (QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(Id) as QBNetworkReporter)?.Jump();
    }

    /// <summary>Without a place to begin the avatar stays where it is.</summary>
    void SetToSpawnTransform()
    {
        MainCameraManager.Instance.CancelTransitionCam();
        if (GetSpawnTransform() is { } place)
            SetTransform(place.Position, place.Rotation);
    }

    /// <summary>The player's checkpoint, else the place of his role, else one of his team's.</summary>
    Transform? GetSpawnTransform()
    {
        if (QBGameControllerBase.LocalPlayer.GetCheckpoint() is { } checkpoint)
        {
            spawnRoleDataReceiver?.LastRespawnType.Value = LastRespawnType.Checkpoint;
            return checkpoint.Transform;
        }
        spawnRoleDataReceiver?.LastRespawnType.Value = LastRespawnType.Spawnpoint;
        if (SpawnId != -1)
        {
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(SpawnId) is not { } creator)
                Log.Warning("Spawn role creator was destroyed. This might be ok.");
            // Who has changed sides since doesn't begin among his opponents.
            else if (creator.StartingTeam is QBTeam.None || creator.StartingTeam == QBGameControllerBase.LocalPlayer.Team)
                return creator.Transform;
        }
        return QBGameControllerBase.WOCM.GetValidSpawnPoint()?.Transform;
    }

    /// <summary>As on the first day.</summary>
    void ResetAvatar()
    {
        triggerHandler.Enabled = true;
        var teams = QBGameControllerBase.Game.TeamManager;
        if (QBGameControllerBase.LocalPlayer.Team is not QBTeam.None and var team && !teams.IsTeamActive(team)
            && teams.GetTeamList() is [var other, ..])
            QBGameControllerBase.OperationRequests.SetTeam(other);
        SetAnimation("Idle");
        Health.Value = MaxHealth.Value;
        LeaveSeat();
        OwnHands.Empty();
        InteractableLocal.ClearModifiers();
        RigidBody.Reset();
    }
}
