using Pavuro.Client.Cameras;
using Pavuro.Client.GameModes;
using Pavuro.Client.Physics;
using Pavuro.Client.Session;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>Where the avatar begins, and how it is then.</summary>
public sealed partial class QBAvatarLocal
{
    /// <summary>Metres between players who begin at the same place, and how near is too near.</summary>
    const float Apart = 1.6f, TooNear = 1.1f;

    /// <summary>Metres by which the ground beside a start may be higher; it may be twice as much lower.</summary>
    const float StepBeside = 0.5f;

    const float DeepestFall = 50;

    /// <summary>Seconds until everybody has heard that somebody plays, and metres from the start at which he still stands there.</summary>
    const float HearingSeconds = 1, AtStart = 0.5f;

    /// <summary>Degrees from where all of them look: nobody begins in another's view as long as there is room beside him.</summary>
    static readonly int[] besides = [90, -90, 135, -135, 180, 45, -45, 0];

    /// <summary>The avatars of those who didn't play yet when he began, as far as was known here.</summary>
    readonly List<int> unseen = [];

    Vector3 start;
    float begunAt;

    static IEnumerable<QBAvatarRemote> Others =>
        QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.PlayModeAvatar).OfType<QBAvatarRemote>();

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

    /// <summary>Who begins where others stand goes beside them, if there is ground and no wall between.</summary>
    /// <param name="isForAll">Everybody begins at this moment: who came into the world first keeps his place.</param>
    void StepAside(bool isForAll)
    {
        var others = Others.Where(other => other.SceneObject.IsActive && (isForAll || !other.IsInMode(SpawnRoleModeType.Hidden))).ToList();
        int before = others.Count(other => IsNear(other, WorldPosition) && (!isForAll || other.OwnerActorNr < OwnerActorNr));
        if (before == 0)
            return;
        var places = from distance in new[] { Apart, 2 * Apart }
                     from degrees in besides
                     let direction = WorldRotation * Rotations.FromAngles(0, degrees, 0)
                     let place = PlaceBeside(distance * Vector3.Transform(Vector3.UnitZ, direction))
                     where place is not null && !others.Any(other => IsNear(other, place.Value))
                     select place;
        // The others look for theirs at the same time, and find the same ones.
        if (places.Skip(isForAll ? before - 1 : 0).FirstOrDefault() is { } free)
            SetTransform(free, WorldRotation);
    }

    /// <summary>Remembers who may have begun in the same moment.</summary>
    void NoteStart()
    {
        (start, begunAt) = (WorldPosition, Time.Now);
        unseen.Clear();
        unseen.AddRange(Others.Where(static other => other.IsInMode(SpawnRoleModeType.Hidden)).Select(static other => other.Id));
    }

    /// <summary>In the first moments: two who begin together see each other only afterwards, standing in each other.</summary>
    void MakeRoom()
    {
        if (unseen.Count == 0)
            return;
        if (Time.Now - begunAt > HearingSeconds || IsSeated || Vector3.Distance(WorldPosition, start) > AtStart)
        {
            unseen.Clear();
            return;
        }
        foreach (int id in unseen)
        {
            if (QBGameControllerBase.WOCM.GetWorldObjectClient(id) is not QBAvatarRemote other || other.OwnerActorNr > OwnerActorNr
                || !other.IsInMode(SpawnRoleModeType.Playing) || !IsNear(other, WorldPosition))
                continue;
            StepAside(isForAll: true);
            unseen.Clear();
            return;
        }
    }

    static bool IsNear(QBAvatarRemote other, Vector3 place)
    {
        // Where he is seen he was a while ago.
        var known = QBGameControllerBase.Game.TransformNetworkManager.GetNetworkObject(other.Id) as QBNetworkListener;
        return Vector3.Distance(place, other.IsSeated || known is null ? other.WorldPosition : known.NewestPosition) < TooNear;
    }

    /// <summary>None where the body would be in a wall, in the air or in something that hurts.</summary>
    Vector3? PlaceBeside(Vector3 way)
    {
        var body = RigidBody.Controller;
        var start = WorldPosition + body.Center + StepBeside * Vector3.UnitY;
        if (Feel(start, Vector3.Normalize(way), way.Length()) is not null || Feel(start, -Vector3.UnitY, DeepestFall) is not { } here
            || Feel(start + way, -Vector3.UnitY, here.Hit.Distance + 2 * StepBeside) is not { } ground
            || ground.SlopeNormal.Y < 0.7f || ground.Material.ModifierPackageType != AvatarModifierPackageType.None)
            return null;
        return WorldPosition + way + MathF.Max(0, StepBeside - ground.Hit.Distance) * Vector3.UnitY;

        QBControllerColliderHit? Feel(Vector3 from, Vector3 direction, float distance) =>
            CollisionDetection.QBElipsoidCast(new(from, direction), body.ElipsoidRadius, distance, out var hit, body.IgnoreWoIds,
                QbCharacterController.LayerMask)
                ? new(hit, from, direction, body.ElipsoidRadius, Vector3.Zero, testWithOutMoving: true) : null;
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
